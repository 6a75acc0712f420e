import { useCallback, useLayoutEffect, useRef } from 'react';

/**
 * A function that stays the same and does what the latest one would, for what must not be drawn anew with every change
 * of its caller. It is not to be called while drawing.
 */
export function useSteadyCallback<Args extends unknown[], Result>(callback: (...args: Args) => Result) {
  const latest = useRef(callback);
  useLayoutEffect(() => {
    latest.current = callback;
  });
  return useCallback((...args: Args) => latest.current(...args), []);
}
