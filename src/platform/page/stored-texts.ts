/** Texts in the browser's local storage, which has room for about five million characters in all. */

export const FILE = 'korvu.file.';
/** Copies of what can be fetched again. Each begins with the time at which it was stored. */
export const COPY = `${FILE}copy:`;

/** In characters. The rest is for what is nowhere else. */
const MOST_COPIED = 2_500_000;

const stored = (key: string) => localStorage.getItem(key) ?? '';

/** The one stored last comes first. */
const copies = () =>
  Object.keys(localStorage)
    .filter((key) => key.startsWith(COPY))
    .map((key) => ({ key, size: stored(key).length, storedAt: parseInt(stored(key), 10) }))
    .sort((one, other) => other.storedAt - one.storedAt);

/** Copies make room for the text, the oldest first. Throws when it finds none all the same; the former text stays. */
export function storeText(key: string, text: string): void {
  let rest: string[] | undefined;
  for (;;) {
    try {
      localStorage.setItem(key, text);
      return;
    } catch (error) {
      rest ??= copies().map((copy) => copy.key);
      const oldest = rest.pop();
      if (oldest === undefined) throw error;
      localStorage.removeItem(oldest);
    }
  }
}

export function storeCopy(path: string, text: string): void {
  const key = COPY + path;
  let room = MOST_COPIED - text.length;
  for (const copy of copies()) {
    if (copy.key === key) continue;
    room -= copy.size;
    if (room < 0) localStorage.removeItem(copy.key);
  }
  storeText(key, `${Date.now()} ${text}`);
}

export function readCopy(path: string): string | null {
  const text = localStorage.getItem(COPY + path);
  return text && text.slice(text.indexOf(' ') + 1);
}
