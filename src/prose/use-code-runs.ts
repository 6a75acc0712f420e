/*
 * Gives short code its runs during the render and long code its runs from a timer, so that a long
 * scan does not hold up drawing. For long code a kept or cached result is used first, and only a
 * missing one starts the timer.
 */
import { useEffect, useMemo, useState } from 'react';

import { cachedRuns, codeRuns, highlightable, type Run } from './highlight';

/** Longer code is never scanned while it is drawn. */
const SCANNED_AT_ONCE = 2500;
const SETTLED_WAIT_MS = 48;
const GROWING_WAIT_MS = 200;

type Runs = readonly Run[] | null;

/** The app's own colours for a code block, or null while there are none. */
export function useCodeRuns(code: string, lang: string | undefined, settled: boolean, wanted: boolean): Runs {
  const isShort = code.length <= SCANNED_AT_ONCE;
  const atOnce = useMemo(
    () => (wanted && isShort ? codeRuns(code, lang, settled) : null),
    [wanted, isShort, code, lang, settled],
  );

  const [later, setLater] = useState<{ code: string; lang: string | undefined; runs: Runs } | null>(null);
  const isKept = later?.code === code && later.lang === lang;
  const known = wanted && !isShort ? (isKept ? later.runs : cachedRuns(code, lang)) : null;
  const isMissing = wanted && !isShort && !known;
  useEffect(() => {
    // A null result leaves `isMissing` true, but the dependencies stay the same, so no further
    // timer starts.
    if (!isMissing || !highlightable(code, lang)) return;
    const wait = settled ? SETTLED_WAIT_MS : GROWING_WAIT_MS;
    const timer = setTimeout(() => setLater({ code, lang, runs: codeRuns(code, lang, settled) }), wait);
    return () => clearTimeout(timer);
  }, [isMissing, code, lang, settled]);

  return atOnce ?? known;
}
