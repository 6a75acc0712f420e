import { useEffect, useState } from 'react';

import type { CardRef } from '../records/calls';
import { failureWords } from '../state/failure-words';
import { readPullPage, type PatchPage } from '../state/patch-pages';
import type { PullConnection } from '../state/pull-connection';

/** In milliseconds: hosts take their time with large changes. */
const LONGEST_WAIT = 150_000;

const NOT_OFFERED = 'This relay can’t show hosted diffs yet. Open the PR in your browser.';
const TOO_SLOW = 'Loading files took too long.';
const FAILED = 'Couldn’t load these files. Try again.';

interface Loading {
  page?: PatchPage;
  error: string;
}

const FRESH: Loading = { error: '' };

/** The pages of a pull request's changes, one at a time. */
export function usePatchPage({ ticket }: PullConnection, ref: CardRef) {
  /** Of the pages before this one. */
  const [cursors, setCursors] = useState<readonly string[]>([]);
  const [attempt, setAttempt] = useState(0);
  const [{ page, error }, setLoading] = useState(FRESH);
  const cursor = cursors.at(-1);

  useEffect(() => loadPage(ticket, ref, cursor, setLoading), [ticket, ref, cursor, attempt]);

  const begin = (change: () => void) => () => {
    setLoading(FRESH);
    change();
  };
  const next = page?.nextCursor;
  return {
    page,
    error,
    number: cursors.length + 1,
    retry: begin(() => setAttempt((count) => count + 1)),
    back: cursors.length > 0 ? begin(() => setCursors(cursors.slice(0, -1))) : undefined,
    forward: next !== undefined ? begin(() => setCursors([...cursors, next])) : undefined,
  };
}

/** Gives the way to call it off; nothing is told after that. */
function loadPage(
  getTicket: PullConnection['ticket'],
  ref: CardRef,
  cursor: string | undefined,
  tell: (loading: Loading) => void,
): () => void {
  const reading = new AbortController();
  let isOver = false;
  const end = (loading: Loading) => {
    if (isOver) return;
    isOver = true;
    clearTimeout(timer);
    reading.abort();
    tell(loading);
  };
  // The ticket knows nothing of aborts, so the wait ends here and not with the request.
  const timer = setTimeout(() => end({ error: TOO_SLOW }), LONGEST_WAIT);

  void (async () => {
    try {
      const page = await readPullPage(await getTicket(), ref, cursor, reading.signal);
      end(page ? { page, error: '' } : { error: NOT_OFFERED });
    } catch (failure) {
      end({ error: failureWords(failure, FAILED) });
    }
  })();
  return () => {
    isOver = true;
    clearTimeout(timer);
    reading.abort();
  };
}
