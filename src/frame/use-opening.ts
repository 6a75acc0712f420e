import { useEffect, useState } from 'react';

import { HOME_WAIT_MS, homeStanding } from '@/app-state/launch';
import { useReducedMotion } from '@/foundation/reduced-motion';
import { useStore } from '@/foundation/store';

/** How the launch curtain opens: its mark flies to the home page's, or all of it fades. */
export type Opening = 'flight' | 'fade';

/** Decides once, as soon as the curtain is ready; only a flight waits for the home page, and not for long. */
export function useOpening(ready: boolean, toHome: boolean): Opening | null {
  const home = useStore(homeStanding);
  const isReduced = useReducedMotion();
  const [opening, setOpening] = useState<Opening | null>(null);

  const mayFly = toHome && !isReduced;
  const isWaiting = ready && !opening && mayFly && home === 'unknown';
  if (ready && !opening && !isWaiting) setOpening(mayFly && home === 'standing' ? 'flight' : 'fade');

  useEffect(() => {
    if (!isWaiting) return;
    const patience = setTimeout(() => setOpening('fade'), HOME_WAIT_MS);
    return () => clearTimeout(patience);
  }, [isWaiting]);

  return opening;
}
