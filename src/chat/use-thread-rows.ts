import { useAuth } from '@clerk/expo';
import { useEffect, useLayoutEffect, useMemo, useState } from 'react';

import { readSavedCache, takeSavedRows } from '@/blocks/saved-blocks/kept-cache';
import { noteSavedRefused, type SavedRow } from '@/blocks/saved-blocks/saved-rows';
import { useLiveQuery } from '@/foundation/backend/live-query';
import { threadApi } from '@/foundation/backend/thread-api';
import { useStorePart } from '@/foundation/store';
import { hasSealedRows } from '@/locked/locked-rows';
import { isLockedStream } from '@/locked/locked-streams';
import { useOpenedRows } from '@/locked/use-opened-rows';
import { isLiveRow } from '@/message/message';
import type { ServerRow } from '@/message/server-row';
import { lastWritten } from '@/message/written';
import { isCatalogKey } from '@/models/catalog';
import { useRowsWithPulls } from '@/pulls/use-rows-with-pulls';
import { bookOf, dropSend, usePendingSends, watchChat } from '@/thread-data/chat-book';
import { previewIn } from '@/thread-data/local-previews';
import { hasLock } from '@/thread-data/locks';
import { mergeRows, type DrawnRow } from '@/thread-data/merge-rows';
import { outbox } from '@/thread-data/outbox';
import { useLock } from '@/thread-data/use-lock';
import { entriesWithEdits, withEdits } from '@/thread-data/with-edits';

import { useStreamBody } from './live-reply';
import { useEditsOfGone } from './transcript/use-editing';
import { useEndAbandoned } from './use-end-abandoned';
import { useImagePainters } from './use-image-painters';
import { useKeptRows } from './use-kept-rows';

export type ThreadRows =
  | { state: 'loading' }
  /** There is a copy on the phone, which is read once the page may draw. */
  | { state: 'kept' }
  | { state: 'error'; error: Error }
  /** The thread is locked and its key not held here. */
  | { state: 'gated' }
  | { state: 'ready'; rows: readonly DrawnRow[]; locked: boolean; fromCopy: boolean };

type Rows = readonly ServerRow[];

const LOADING: ThreadRows = { state: 'loading' };
const KEPT: ThreadRows = { state: 'kept' };
const GATED: ThreadRows = { state: 'gated' };

/**
 * The rows of one shown chat, live: those of its thread, if it has one yet, and what is being sent. A page that may not
 * draw yet is only being prepared.
 */
export function useThreadRows(chatKey: string, threadId: string | null, mayDraw: boolean): ThreadRows {
  const live = useLiveRows(threadId);
  const { rows: known, unread, copied } = useKeptRows(threadId, live, mayDraw);
  const lock = useLock(threadId, known);
  const locked = hasLock(lock);
  useEditsOfGone(threadId, live instanceof Error ? undefined : live);
  const server = useOpenedRows(threadId, known, lock === 'open');
  const entries = useStorePart(outbox, entriesWithEdits);
  const edited = useMemo(() => server && withEdits(server, entries), [server, entries]);
  const { rows, echoed } = useMergedRows(chatKey, edited);

  useEndAbandoned(threadId, locked ? known : undefined);
  useEffect(() => watchChat(chatKey), [chatKey]);
  useEffect(() => {
    for (const localId of echoed) dropSend(chatKey, localId);
  }, [chatKey, echoed]);

  if (live instanceof Error) return { state: 'error', error: live };
  if (lock === 'shut') return GATED;
  if (threadId !== null && !server && rows.length === 0) return unread ? KEPT : LOADING;
  return { state: 'ready', rows, locked, fromCopy: copied };
}

/** The thread's rows once everything is there that they are first drawn with. An error when they can't be had. */
function useLiveRows(threadId: string | null): Rows | Error | undefined {
  const args = threadId === null ? null : { threadId };
  const answer = useLiveQuery(threadApi.messages.listForThread, args);
  const saved = useLiveQuery(threadApi.uiState.listForThread, args);
  const arrived: Rows | undefined = Array.isArray(answer) ? answer : undefined;
  useSavedRows(threadId, saved, arrived);
  const rows = useRowsWithPulls(arrived);
  const waits = useFirstOpenWait(threadId, rows, saved !== undefined);
  if (answer instanceof Error) return answer;
  return waits ? undefined : rows;
}

/** Hands the saved values of interactive blocks on before the blocks are drawn. */
function useSavedRows(threadId: string | null, saved: unknown, rows: Rows | undefined) {
  const { userId } = useAuth();
  const isKnown = rows !== undefined;
  const areSealed = hasSealedRows(rows);
  useLayoutEffect(() => readSavedCache(userId), [userId]);
  useLayoutEffect(() => {
    if (threadId === null || !isKnown) return;
    if (Array.isArray(saved)) takeSavedRows(userId, threadId, saved as SavedRow[], areSealed);
    else if (saved instanceof Error) noteSavedRefused(threadId);
  }, [userId, threadId, saved, isKnown, areSealed]);
}

/**
 * Whether the rows are held back: until the saved values have answered, and when a thread is first opened in the midst
 * of a reply, until the reply's text is there. Otherwise a short text would show and jump.
 */
function useFirstOpenWait(threadId: string | null, rows: Rows | undefined, isSavedKnown: boolean): boolean {
  const [opened, setOpened] = useState<string | null>(null);
  const isOpened = opened === threadId;
  const stream = isOpened ? undefined : rows?.findLast((row) => isLiveRow(row) && row.streamId)?.streamId;
  const isBodyLoading = useStreamBody(stream && !isLockedStream(stream) ? stream : null) === 'loading';
  const waits = !isSavedKnown || isBodyLoading;
  if (rows && !waits && !isOpened) setOpened(threadId);
  return waits;
}

function useMergedRows(chatKey: string, server: Rows | undefined) {
  const pending = usePendingSends(chatKey);
  const last = lastWritten(server);
  // Only a model of the catalog needs the catalog to tell whether it paints.
  const [isCatalogWanted, setCatalogWanted] = useState(false);
  if (!isCatalogWanted && last && isLiveRow(last) && isCatalogKey(last.model ?? '')) setCatalogWanted(true);
  const paints = useImagePainters(isCatalogWanted);
  const book = bookOf(chatKey);
  return mergeRows(book, { server, pending, paints, previewOf: (id) => previewIn(book.previews, id) });
}
