import { useEffect, useState } from 'react';

/** Longer than it takes until words or another step follow one that is done. */
const WAKE_MS = 600;

/**
 * Whether a run shows itself at work. One that has come to rest wakes for a step under way. A step that joins it done, such
 * as a chart that came to nothing, wakes it only if nothing follows: its line would flash between two summaries.
 */
export function useAwake(live: boolean, isUnderWay: boolean): boolean {
  const [rests, setRests] = useState(!live);
  if (live ? rests && isUnderWay : !rests) setRests(!live);

  useEffect(() => {
    if (!live || !rests) return;
    const timer = setTimeout(() => setRests(false), WAKE_MS);
    return () => clearTimeout(timer);
  }, [live, rests]);

  return live && !rests;
}
