import { useSyncExternalStore } from 'react';

/** One observable value held in memory for the life of the app. */
export interface Store<T> {
  get(): T;
  /** Takes a value or an updater. Setting the identical value calls nobody. */
  set(next: T | ((current: T) => T)): void;
  subscribe(listener: () => void): () => void;
}

export function createStore<T>(initial: T): Store<T> {
  let current = initial;
  const listeners = new Set<() => void>();

  return {
    get: () => current,
    set(next) {
      const value = typeof next === 'function' ? (next as (current: T) => T)(current) : next;
      if (Object.is(value, current)) return;
      current = value;
      for (const listener of listeners) listener();
    },
    subscribe(listener) {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
  };
}

/** Follows a store or a pref in a component. */
export function useStore<T>(store: Pick<Store<T>, 'get' | 'subscribe'>): T {
  return useSyncExternalStore(store.subscribe, store.get, store.get);
}

/** Follows a part of what a store holds, so that changes of the rest draw nothing anew. */
export function useStorePart<T, Part>(store: Pick<Store<T>, 'get' | 'subscribe'>, partOf: (value: T) => Part): Part {
  const read = () => partOf(store.get());
  return useSyncExternalStore(store.subscribe, read, read);
}
