import type { CacheFiles } from './files';

const PREFIX = 'korvu.file.';

/** What local storage had no room for. It lasts until the page is left. */
const overflow = new Map<string, string>();

function remove(path: string) {
  overflow.delete(path);
  localStorage.removeItem(PREFIX + path);
}

export const cacheFiles = {
  read: (path) => overflow.get(path) ?? localStorage.getItem(PREFIX + path),
  write(path, text) {
    // An older text must not come back after a reload when the new one finds no room.
    remove(path);
    try {
      localStorage.setItem(PREFIX + path, text);
    } catch {
      overflow.set(path, text);
    }
  },
  remove,
  removeFolder(folder) {
    const stored = Object.keys(localStorage).filter((key) => key.startsWith(PREFIX));
    const paths = [...overflow.keys(), ...stored.map((key) => key.slice(PREFIX.length))];
    for (const path of paths) if (path.startsWith(`${folder}/`)) remove(path);
  },
} satisfies CacheFiles;
