import { useEffect, useState } from 'react';

import { appState } from '@/platform/app-state';

import { MAX_TIMER_MS } from './boost';

/** So that a timer ends just past the moment that it waits for. */
const MARGIN_MS = 20;

/**
 * The time, read anew only when something can have changed with it: `delay` tells how long after a time that is, or null
 * for never. `key` changes together with what `delay` counts on, and is empty while there is nothing to wait for.
 */
export function useNow(delay: (now: number) => number | null, key: string): number {
  const [now, setNow] = useState(Date.now);
  const read = () => setNow(Date.now());
  useEffect(() => {
    if (key === '') return;
    const timer = setTimeout(read, 0);
    return () => clearTimeout(timer);
  }, [key]);

  const wait = delay(now);
  useEffect(() => {
    if (wait === null) return;
    const timer = setTimeout(read, Math.min(MAX_TIMER_MS, Math.max(0, wait) + MARGIN_MS));
    return () => clearTimeout(timer);
  }, [wait, now]);

  useEffect(
    () =>
      appState.subscribe((state) => {
        if (state === 'active') read();
      }),
    [],
  );
  return now;
}

const MINUTE_MS = 60_000;
const untilNextMinute = (now: number) => MINUTE_MS - (now % MINUTE_MS);

/** The time to the minute, for what slowly moves with it. It is also read anew when `key` changes. */
export const useMinute = (key = ''): number => useNow(untilNextMinute, key);
