import { useAuth } from '@clerk/expo';
import { useEffect, useMemo, useState } from 'react';

import { hasSealedRows } from '@/locked/locked-rows';
import type { ServerRow } from '@/message/server-row';
import { keptAsLocked } from '@/thread-data/locks';

import { forgetTranscripts, hasKeptTranscript, keepTranscript, keptTranscript, mayKeep } from './kept-transcripts';

interface KeptRows {
  rows: readonly ServerRow[] | undefined;
  /** There is a copy, which was not read because the page may not draw yet. */
  unread: boolean;
  /** The rows are the copy. */
  copied: boolean;
}

/**
 * The rows of a thread for as long as the backend has none to give: the last ones that it gave for this thread, or the
 * phone's copy. Keeps the copy up to date with the live rows. `live` is an error when the query failed.
 */
export function useKeptRows(
  threadId: string | null,
  live: readonly ServerRow[] | Error | undefined,
  mayRead: boolean,
): KeptRows {
  const { userId } = useAuth();
  const [lastRowsOf] = useState(createRowsKeeper);
  const known = lastRowsOf(threadId, live instanceof Error ? undefined : live);

  // Reading a copy is work on the file system and a long parse, so it is done once.
  const copyOf =
    !known && userId && threadId && !keptAsLocked(userId, threadId) && hasKeptTranscript(userId, threadId)
      ? userId
      : null;
  const copy = useMemo(
    () => (copyOf && threadId && mayRead ? keptTranscript(copyOf, threadId) : undefined),
    [copyOf, threadId, mayRead],
  );

  useEffect(() => {
    if (!threadId || !userId || !live) return;
    if (live instanceof Error) forgetTranscripts([threadId]);
    else if (mayKeep(userId, threadId, live)) keepTranscript(userId, threadId, live);
    else if (hasSealedRows(live)) forgetTranscripts([threadId]);
  }, [threadId, userId, live]);

  return { rows: known ?? copy, unread: copyOf !== null && !mayRead, copied: copy !== undefined };
}

/** Remembers the last live rows, so that a thread stays on screen while its subscription loads again. */
function createRowsKeeper() {
  let last: { threadId: string | null; rows: readonly ServerRow[] } | null = null;
  return (threadId: string | null, live: readonly ServerRow[] | undefined) => {
    if (live) last = { threadId, rows: live };
    return threadId !== null && last?.threadId === threadId ? last.rows : undefined;
  };
}
