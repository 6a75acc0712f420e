import { useEffect, useState } from 'react';

/** The live data tells within this time, or it won't. */
export const WAITS_MS = 10_000;

/** Whether something is still waited for: not for ever, as it may not come. */
export function useBriefly(): [isWaiting: boolean, setWaiting: (isWaiting: boolean) => void] {
  const [isWaiting, setWaiting] = useState(false);
  useEffect(() => {
    if (!isWaiting) return;
    const timer = setTimeout(() => setWaiting(false), WAITS_MS);
    return () => clearTimeout(timer);
  }, [isWaiting]);
  return [isWaiting, setWaiting];
}
