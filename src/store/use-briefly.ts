import { useEffect, useState } from 'react';

import { useSteadyCallback } from '@/platform/steady-callback';

/** The live data tells within this time, or it won't. */
export const WAITS_MS = 10_000;

/** Whether something is still waited for: not for ever, as it may not come. Then `onGivenUp` is called. */
export function useBriefly(onGivenUp: () => void): [isWaiting: boolean, setWaiting: (isWaiting: boolean) => void] {
  const [isWaiting, setWaiting] = useState(false);
  const giveUp = useSteadyCallback(() => {
    setWaiting(false);
    onGivenUp();
  });
  useEffect(() => {
    if (!isWaiting) return;
    const timer = setTimeout(giveUp, WAITS_MS);
    return () => clearTimeout(timer);
  }, [isWaiting, giveUp]);
  return [isWaiting, setWaiting];
}
