import { useEffect, useState } from 'react';

import { appState } from '@/platform/app-state';

import { resetTickMs } from './limit-words';

/** Timers take no longer wait than this. */
const LONGEST_WAIT = 2 ** 31 - 1;

/** The time, as often as the words about a limit's reset change with it. */
export function useResetNow(resetsAt: number | null): number {
  const [now, setNow] = useState(Date.now);

  useEffect(() => {
    const wait = resetTickMs(resetsAt, Date.now());
    if (wait === null) return;
    const timer = setTimeout(() => setNow(Date.now()), Math.min(wait, LONGEST_WAIT));
    return () => clearTimeout(timer);
  }, [resetsAt, now]);

  useEffect(
    () =>
      appState.subscribe((state) => {
        if (state === 'active') setNow(Date.now());
      }),
    [],
  );
  return now;
}
