import { useCallback, useInsertionEffect, useRef } from 'react';

/**
 * A function that stays the same and does what the latest one would: for effects that it must not start anew, and for
 * what must not be drawn anew with every change of its caller. It is not to be called while drawing.
 *
 * React's own `useEffectEvent` keeps the first function for good inside `memo` and `forwardRef`.
 */
export function useSteadyCallback<Args extends unknown[], Result>(callback: (...args: Args) => Result) {
  const latest = useRef(callback);
  useInsertionEffect(() => {
    latest.current = callback;
  });
  return useCallback((...args: Args) => latest.current(...args), []);
}
