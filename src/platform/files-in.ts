import { Directory, File, Paths } from 'expo-file-system';

/** The names of the files in a folder of `cacheFiles`. */
export function filesIn(folder: string): string[] {
  const directory = new Directory(Paths.cache, folder);
  return directory.exists ? directory.list().flatMap((each) => (each instanceof File ? each.name : [])) : [];
}
