import { useEffect, useState } from 'react';

/** Time for the press that asked for the page to be seen. */
const MAKE_MS = 48;
/** A page that hasn't said anything by now is shown as it is. */
const READY_MS = 10_000;

/** Whether a player's page may be made, and whether there is something to see in it. */
export function usePageReady(active: boolean, makeDelay = MAKE_MS) {
  const [isMade, setIsMade] = useState(false);
  const [isReady, setIsReady] = useState(false);
  if (!active && (isMade || isReady)) {
    setIsMade(false);
    setIsReady(false);
  }
  useEffect(() => {
    if (!active || isMade) return;
    const timer = setTimeout(() => setIsMade(true), makeDelay);
    return () => clearTimeout(timer);
  }, [active, isMade, makeDelay]);
  useEffect(() => {
    if (!active || isReady) return;
    const timer = setTimeout(() => setIsReady(true), READY_MS);
    return () => clearTimeout(timer);
  }, [active, isReady]);
  const made = active && isMade;
  return { made, ready: made && isReady, markReady: () => setIsReady(true) };
}
