import { useRef, useState } from 'react';

import { useIsThere } from '@/foundation/is-there';
import { useSteadyCallback } from '@/platform/steady-callback';

/** Runs what a button starts, once at a time. The work tells of its own failures. */
export function useTask() {
  const [busy, setBusy] = useState(false);
  const isRunning = useRef(false);
  const isShown = useIsThere();

  const run = useSteadyCallback(async (work: () => Promise<unknown>): Promise<void> => {
    if (isRunning.current) return;
    isRunning.current = true;
    setBusy(true);
    await work().finally(() => {
      isRunning.current = false;
      if (isShown.current) setBusy(false);
    });
  });
  return { busy, run, isShown };
}
