import { Directory, File, Paths } from 'expo-file-system';

/** Text files in a folder of the app. A path is relative to it, such as "kept-v1/threads.json". */
export interface TextFiles {
  /** The text of a file, or null when there is none. Throws when it can't be read. */
  read(path: string): string | null;
  /**
   * Done when it returns. Makes the folder when needed, as the system may empty the cache at any time. Throws when the
   * text finds no room; a browser then has the former one at the next start.
   */
  write(path: string, text: string): void;
  /** For what can be fetched again. It may go as soon as something else finds no room. */
  writeCopy(path: string, text: string): void;
  remove(path: string): void;
  /** The names of the files in a folder. */
  list(path: string): string[];
  /** Removes a folder with everything in it. */
  removeFolder(path: string): void;
}

function filesIn(base: 'cache' | 'document'): TextFiles {
  const fileAt = (path: string) => new File(Paths[base], path);
  const folderAt = (path: string) => new Directory(Paths[base], path);
  const write = (path: string, text: string) => {
    const file = fileAt(path);
    file.parentDirectory.create({ intermediates: true, idempotent: true });
    file.write(text);
  };
  return {
    read(path) {
      const file = fileAt(path);
      return file.exists ? file.textSync() : null;
    },
    write,
    writeCopy: write,
    remove(path) {
      const file = fileAt(path);
      if (file.exists) file.delete();
    },
    list(path) {
      const folder = folderAt(path);
      return folder.exists ? folder.list().map(({ name }) => name) : [];
    },
    removeFolder(path) {
      const folder = folderAt(path);
      if (folder.exists) folder.delete();
    },
  };
}

/** The system may empty their folder at any time. */
export const cacheFiles = filesIn('cache');

/** For what is nowhere else. */
export const lastingFiles = filesIn('document');
