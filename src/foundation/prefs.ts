import { secureStore } from '@/platform/secure-store';

import { forgetOnSignOut } from './forget-user';
import { createStore, type Store } from './store';

/**
 * A store whose value is remembered on this device. It is read once, when the module that creates it loads, so the
 * first frame already shows it.
 *
 * Components follow a pref with `useStore(pref)`. It has no `use` method on purpose: the React Compiler does not take
 * `pref.use()` for a hook and would call it only once.
 */
export interface Pref<T> extends Pick<Store<T>, 'get' | 'subscribe'> {
  readonly key: string;
  set(value: T): void;
  /** Back to what it was before anybody chose. */
  reset(): void;
}

interface Codec<T> {
  /** The value of a stored text, or nothing when the text is not valid. */
  parse(stored: string): T | null | undefined;
  format(value: T): string;
}

/** By key. What is set in one tab of a browser holds in the others. */
const followers = new Map<string, () => void>();
secureStore.followOtherTabs((key) => followers.get(key)?.());

function rememberedPref<T>(key: string, initial: T, codec: Codec<T>): Pref<T> {
  const read = () => remembered(key, codec) ?? initial;
  const store = createStore(read());
  followers.set(key, () => store.set(read));

  const set = (value: T) => {
    if (Object.is(value, store.get())) return;
    // Scheduled before the listeners hear of it: one that sets the pref again is also written last.
    setTimeout(() => remember(key, value, codec), 0);
    store.set(() => value);
  };
  return { key, get: store.get, subscribe: store.subscribe, set, reset: () => set(initial) };
}

function remembered<T>(key: string, codec: Codec<T>) {
  try {
    const stored = secureStore.get(key);
    return stored === null ? null : codec.parse(stored);
  } catch {
    return null;
  }
}

function remember<T>(key: string, value: T, codec: Codec<T>) {
  try {
    secureStore.set(key, codec.format(value));
  } catch (error) {
    console.warn(`Couldn't remember "${key}" on this device.`, error);
  }
}

/** A text out of a known set, or of a known form. */
export function createPref<T extends string = string>(
  key: string,
  initial: NoInfer<T>,
  isValid: ((text: string) => text is T) | ((text: string) => boolean),
): Pref<T> {
  return rememberedPref<T>(key, initial, {
    parse: (stored) => (isValid(stored) ? (stored as T) : null),
    format: (value) => value,
  });
}

export function createBoolPref(key: string, initial: boolean): Pref<boolean> {
  return rememberedPref(key, initial, {
    parse: (stored) => (stored === '1' ? true : stored === '0' ? false : null),
    format: (value) => (value ? '1' : '0'),
  });
}

/** `normalise` gets whatever was stored: it may repair it, and gives null for what can't be used. */
export function createJsonPref<T>(key: string, initial: T, normalise: (stored: unknown) => T | null): Pref<T> {
  return rememberedPref(key, initial, {
    parse: (stored) => normalise(JSON.parse(stored)),
    format(value) {
      const text = JSON.stringify(value) as string | undefined;
      if (text === undefined) throw new TypeError('The value has no JSON form.');
      return text;
    },
  });
}

/** Names the personal prefs that this phone holds: the module of a screen that wasn't opened knows nothing of its own. */
const PERSONAL = 'personal-prefs';
const loaded = new Set<string>();
let noted: string[] | undefined;

/**
 * Makes a pref the signed-in person's own: when they leave, it is as if nobody had ever chosen. Each tab keeps to its
 * own while it is open, as nobody expects another model under a message that they are writing.
 */
export function personal<T>(pref: Pref<T>): Pref<T> {
  loaded.add(pref.key);
  followers.delete(pref.key);
  pref.subscribe(() => notePersonal(pref.key));
  forgetOnSignOut(pref.key, pref.reset);
  return pref;
}

const KEYS: Codec<string[]> = {
  parse: (stored) => stored.split(' ').filter(Boolean),
  format: (keys) => keys.join(' '),
};

const personalKeys = () => (noted ??= remembered(PERSONAL, KEYS) ?? []);

function notePersonal(key: string) {
  if (personalKeys().includes(key)) return;
  noted = [...personalKeys(), key];
  remember(PERSONAL, noted, KEYS);
}

forgetOnSignOut('prefs of screens that were not opened', () => {
  for (const key of personalKeys()) if (!loaded.has(key)) void secureStore.remove(key).catch(() => {});
});
