import { useEffect, useState } from 'react';

import { appState } from '@/platform/app-state';
import { useSteadyCallback } from '@/platform/steady-callback';

/** Before the first, second and third reload within the window. */
const RELOAD_DELAYS_MS = [0, 1500, 6000] as const;
const RELOAD_WINDOW_MS = 60_000;

/** How often a page that the system keeps ending is brought back before that is given up. */
function createLostReloads(now: () => number = Date.now) {
  let answered: number[] = [];
  return {
    /** The delay before the next reload, or null to give up. */
    next(): number | null {
      const time = now();
      answered = answered.filter((earlier) => time - earlier < RELOAD_WINDOW_MS);
      const delay = RELOAD_DELAYS_MS[answered.length];
      if (delay === undefined) return null;
      answered.push(time);
      return delay;
    },
    reset() {
      answered = [];
    },
  };
}

/** Answers losses with reloads, once the app is in front. */
export function createLostPage(reload: () => void, giveUp: () => void) {
  const budget = createLostReloads();
  /** Takes back what is waiting. */
  let waiting: (() => void) | null = null;

  const rest = () => {
    waiting?.();
    waiting = null;
  };
  const answer = () => {
    const delay = budget.next();
    if (delay === null) return giveUp();
    if (delay === 0) return reload();
    const timer = setTimeout(() => {
      waiting = null;
      reload();
    }, delay);
    waiting = () => clearTimeout(timer);
  };

  return {
    /** The system has ended the page. */
    lost() {
      if (waiting) return;
      if (appState.get() === 'active') return answer();
      waiting = appState.subscribe((state) => {
        if (state !== 'active') return;
        rest();
        answer();
      });
    },
    /** The person wants another try. */
    retry() {
      rest();
      budget.reset();
      reload();
    },
    rest,
  };
}

/** Brings back a web page whose process the system has ended, which it does most often while the app is behind. */
export function useLostReload(reload: () => void, giveUp: () => void) {
  const latestReload = useSteadyCallback(reload);
  const latestGiveUp = useSteadyCallback(giveUp);
  const [page] = useState(() => createLostPage(latestReload, latestGiveUp));
  useEffect(() => page.rest, [page]);
  return { lost: page.lost, retry: page.retry };
}
