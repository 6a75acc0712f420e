import { useEffect, useState } from 'react';

import { appState } from '@/platform/app-state';

import { nextMidnight, startOfDay } from './thread-dates';

/** Timers may ring a little early. */
const PAST_MIDNIGHT_MS = 500;
const LEAST_WAIT_MS = 1000;

/** The midnight that today began with. It moves on by itself, also when the app slept over midnight. */
export function useToday(): number {
  const [today, setToday] = useState(() => startOfDay(Date.now()));

  useEffect(() => {
    const update = () => setToday(startOfDay(Date.now()));
    const wait = nextMidnight(today) - Date.now() + PAST_MIDNIGHT_MS;
    const timer = setTimeout(update, Math.max(LEAST_WAIT_MS, wait));
    const unsubscribe = appState.subscribe((state) => {
      if (state === 'active') update();
    });
    return () => {
      clearTimeout(timer);
      unsubscribe();
    };
  }, [today]);

  return today;
}
