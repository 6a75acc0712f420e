import type * as phone from './files';
import { askBeforeClosing } from './hold-page';
import { COPY, FILE, readCopy, storeCopy, storeText } from './page/stored-texts';

/** What local storage had no room for. It lasts until the page is left; then the text before it counts again. */
const overflow = new Map<string, string>();

/** Has a text stored, and holds it here when that fails. */
function keep(path: string, text: string, store: () => void) {
  overflow.set(path, text);
  store();
  overflow.delete(path);
}

function remove(path: string) {
  overflow.delete(path);
  localStorage.removeItem(FILE + path);
  localStorage.removeItem(COPY + path);
}

function pathsIn(folder: string): string[] {
  const keys = Object.keys(localStorage).filter((key) => key.startsWith(FILE));
  const paths = keys.map((key) => key.slice((key.startsWith(COPY) ? COPY : FILE).length));
  return [...new Set([...overflow.keys(), ...paths])].filter((path) => path.startsWith(`${folder}/`));
}

export const cacheFiles = {
  read: (path) => overflow.get(path) ?? localStorage.getItem(FILE + path) ?? readCopy(path),
  write: (path, text) => keep(path, text, () => storeText(FILE + path, text)),
  writeCopy: (path, text) => keep(path, text, () => storeCopy(path, text)),
  remove,
  list: (folder) => pathsIn(folder).map((path) => path.slice(folder.length + 1)),
  removeFolder: (folder) => pathsIn(folder).forEach(remove),
} satisfies typeof phone.cacheFiles;

/** What is nowhere else. */
const lasting = new Set<string>();
askBeforeClosing(() => [...lasting].some((path) => overflow.has(path)));

/** A browser has one store for all. */
export const lastingFiles = {
  ...cacheFiles,
  write(path, text) {
    lasting.add(path);
    cacheFiles.write(path, text);
    lasting.delete(path);
  },
} satisfies typeof phone.lastingFiles;
