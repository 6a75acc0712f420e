import { Directory, File, Paths } from 'expo-file-system';

/** Pictures that the app makes of its own drawings, for as long as it runs. */
export interface PosterFiles {
  /** Takes away what an earlier run has left. */
  clear(): void;
  /** Takes a PNG in base64 and gives the address of the picture. Throws when there is no room. */
  write(name: string, png: string): string;
  remove(address: string): void;
}

const folder = () => new Directory(Paths.cache, 'diagram-posters');

function remove(address: string) {
  const file = new File(address);
  if (file.exists) file.delete();
}

export const posterFiles: PosterFiles = {
  clear() {
    if (folder().exists) folder().delete();
    folder().create({ intermediates: true });
  },
  write(name, png) {
    const file = new File(folder(), `${name}.png`);
    try {
      file.create({ overwrite: true });
      file.write(png, { encoding: 'base64' });
    } catch (error) {
      remove(file.uri);
      throw error;
    }
    return file.uri;
  },
  remove,
};
