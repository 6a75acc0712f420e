import { useState, useSyncExternalStore } from 'react';

/** A value that fields write and others follow. Whoever made it owns it. */
export interface NativeState<T> {
  value: T;
  get(): T;
  /** Setting the identical value tells nobody. */
  set(value: T): void;
  /** Is told each new value, before those who follow it. */
  onChange?: (value: T) => void;
  subscribe(listener: () => void): () => void;
  /** It outlives the field that writes it. */
  isKept?: boolean;
}

export function createNativeState<T>(initial: T, isKept = false): NativeState<T> {
  let current = initial;
  const listeners = new Set<() => void>();
  const state: NativeState<T> = {
    isKept,
    get: () => current,
    set(value) {
      if (Object.is(value, current)) return;
      current = value;
      state.onChange?.(value);
      for (const listener of listeners) listener();
    },
    get value() {
      return current;
    },
    set value(value) {
      state.set(value);
    },
    subscribe(listener) {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
  };
  return state;
}

/** Made once for the component's life: later values of `initial` change nothing. */
export const useNativeState = <T>(initial: T, isKept?: boolean): NativeState<T> => useState(() => createNativeState(initial, isKept))[0];

const never = () => () => {};

export function useStateValue<T>(state: NativeState<T> | undefined, fallback: T): T {
  const read = () => (state ? state.get() : fallback);
  return useSyncExternalStore(state?.subscribe ?? never, read, read);
}
