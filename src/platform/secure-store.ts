import * as SecureStore from 'expo-secure-store';

/** The device's own key-value store for short texts. Keys use lower-case letters, digits, "." and "-". */
export interface SecureKeyValues {
  /** The stored text, or null when there is none. Throws when the store can't be read. */
  get(key: string): string | null;
  /** Throws when the text can't be stored. */
  set(key: string, text: string): void;
  remove(key: string): Promise<void>;
  /** Hears of the keys whose text another tab of the browser has changed. A phone has none. */
  followOtherTabs(listener: (key: string) => void): void;
}

/** A push or a call can start the app while the phone is locked: it must find its settings then, too. */
const OPTIONS: SecureStore.SecureStoreOptions = { keychainAccessible: SecureStore.AFTER_FIRST_UNLOCK };

export const secureStore = {
  get: (key) => SecureStore.getItem(key, OPTIONS),
  set: (key, text) => SecureStore.setItem(key, text, OPTIONS),
  remove: (key) => SecureStore.deleteItemAsync(key, OPTIONS),
  followOtherTabs: (_) => {},
} satisfies SecureKeyValues;
