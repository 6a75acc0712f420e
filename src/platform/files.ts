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

/** Behind the name of a text until it is whole. */
const UNDER_WAY = '.new';

const remove = (file: File) => file.exists && file.delete();

function filesIn(base: 'cache' | 'document'): TextFiles {
  const folderAt = (path: string) => new Directory(Paths[base], path);
  const freshAt = (path: string) => new File(Paths[base], path + UNDER_WAY);
  function fileAt(path: string) {
    const file = new File(Paths[base], path);
    // The system removes a file before it moves another over it, and the app may have ended in between.
    if (!file.exists && freshAt(path).exists) freshAt(path).moveSync(file);
    return file;
  }
  /** The system also empties a file before it writes it. On a full phone that would leave neither text. */
  const write = (path: string, text: string) => {
    const file = fileAt(path);
    const fresh = freshAt(path);
    file.parentDirectory.create({ intermediates: true, idempotent: true });
    try {
      fresh.write(text);
    } catch (error) {
      remove(fresh);
      throw error;
    }
    fresh.moveSync(file, { overwrite: true });
  };
  return {
    read(path) {
      const file = fileAt(path);
      return file.exists ? file.textSync() : null;
    },
    write,
    writeCopy: write,
    remove(path) {
      remove(fileAt(path));
      remove(freshAt(path));
    },
    list(path) {
      const folder = folderAt(path);
      const names = folder.exists ? folder.list().map(({ name }) => name) : [];
      return [...new Set(names.map((name) => (name.endsWith(UNDER_WAY) ? name.slice(0, -UNDER_WAY.length) : name)))];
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
