import { useEffect, useState } from 'react';

/** Long enough to read a line. */
export const PACE_MS = 1500;

/**
 * Holds back a line that changes quickly: each one stays for a while, then the latest follows. Lines in between may
 * never be seen. An empty line gives way at once.
 */
export function usePaced(line: string, paceMs = PACE_MS): string {
  const [shown, setShown] = useState(() => ({ line, since: performance.now() }));

  useEffect(() => {
    if (line === shown.line) return;
    const rest = shown.line === '' ? 0 : shown.since + paceMs - performance.now();
    const timer = setTimeout(() => setShown({ line, since: performance.now() }), Math.max(0, rest));
    return () => clearTimeout(timer);
  }, [line, paceMs, shown]);

  return shown.line === '' ? line : shown.line;
}
