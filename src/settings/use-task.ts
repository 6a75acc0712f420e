import { useConvex } from 'convex/react';
import { useRef, useState } from 'react';

import { tellWhenLate } from '@/foundation/backend/tell-when-late';
import { useIsThere } from '@/foundation/is-there';
import { useSteadyCallback } from '@/platform/steady-callback';

/** Runs what a button starts, once at a time. The work tells of its own failures. */
export function useTask() {
  const client = useConvex();
  const [busy, setBusy] = useState(false);
  /** Says so while the work waits for a connection. */
  const [late, setLate] = useState<string | null>(null);
  const isRunning = useRef(false);
  const isShown = useIsThere();

  const run = useSteadyCallback(async (work: () => Promise<unknown>): Promise<void> => {
    if (isRunning.current) return;
    isRunning.current = true;
    setBusy(true);
    const done = tellWhenLate(client, work(), (words) => {
      if (isShown.current) setLate(words);
    });
    await done.finally(() => {
      isRunning.current = false;
      if (!isShown.current) return;
      setBusy(false);
      setLate(null);
    });
  });
  return { busy, late, run, isShown };
}
