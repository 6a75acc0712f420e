import { useRef, useState } from 'react';

import { useSteadyCallback } from '@/platform/steady-callback';

import { useIsThere } from './is-there';

/**
 * Runs what a button starts, one at a time: a second press may come before the first is drawn. `doing` names what runs, where
 * there are several. The work tells of its own failures.
 */
export function useTask<Name = unknown>() {
  const [running, setRunning] = useState<{ name?: Name } | null>(null);
  const isRunning = useRef(false);
  const isShown = useIsThere();

  const run = useSteadyCallback(async <T>(work: () => Promise<T>, name?: Name): Promise<T | undefined> => {
    if (isRunning.current) return undefined;
    isRunning.current = true;
    setRunning({ name });
    return work().finally(() => {
      isRunning.current = false;
      if (isShown.current) setRunning(null);
    });
  });
  return { busy: running !== null, doing: running?.name, run, isShown };
}
