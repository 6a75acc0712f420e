import { Directory, File, Paths } from 'expo-file-system';

/** Text files in the app's cache folder. A path is relative to it, such as "kept-v1/threads.json". */
export interface CacheFiles {
  /** The text of a file, or null when there is none. Throws when it can't be read. */
  read(path: string): string | null;
  /** Done when it returns. Makes the folder when needed, as the system may empty the cache at any time. */
  write(path: string, text: string): void;
  remove(path: string): void;
  /** Removes a folder with everything in it. */
  removeFolder(path: string): void;
}

export const cacheFiles = {
  read(path) {
    const file = new File(Paths.cache, path);
    return file.exists ? file.textSync() : null;
  },
  write(path, text) {
    const file = new File(Paths.cache, path);
    file.parentDirectory.create({ intermediates: true, idempotent: true });
    file.write(text);
  },
  remove(path) {
    const file = new File(Paths.cache, path);
    if (file.exists) file.delete();
  },
  removeFolder(path) {
    const folder = new Directory(Paths.cache, path);
    if (folder.exists) folder.delete();
  },
} satisfies CacheFiles;
