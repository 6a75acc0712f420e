import { storeText } from './page/stored-texts';
import type { SecureKeyValues } from './secure-store';

/** A browser has no secure store: its local storage keeps the texts, beside the sign-in kit's own. */
const PREFIX = 'korvu.secure.';

export const secureStore = {
  get: (key) => localStorage.getItem(PREFIX + key),
  set: (key, text) => storeText(PREFIX + key, text),
  remove: async (key) => localStorage.removeItem(PREFIX + key),
  followOtherTabs: (listener) =>
    addEventListener('storage', ({ key }) => key?.startsWith(PREFIX) && listener(key.slice(PREFIX.length))),
} satisfies SecureKeyValues;
