import { useConvex, useConvexAuth, type ConvexReactClient } from 'convex/react';
import { useMemo, useSyncExternalStore } from 'react';

import { threadApi } from '@/foundation/backend/thread-api';
import { wishes } from '@/foundation/backend/wishes';

import { cachedRows } from './cached-rows';
import { pendingSendsOf, stopSendsUnderWay, subscribeToSends } from './chat-book';
import { hasLock, lockOf } from './locks';
import { stopLockedReply } from './locked-replies';
import { shownTextOf } from './shown-text';
import { findLiveRow, stopLiveReply, stopReply } from './stop-reply';
import { wishToStop } from './stop-wish';

/** Whether a reply is under way in a chat, and what stops it. */
export function useThreadRunning(chatKey: string, threadId: string | null) {
  const client = useConvex();
  const { isAuthenticated } = useConvexAuth();
  const watched = isAuthenticated ? threadId : null;
  const source = useMemo(() => runningSource(client, chatKey, watched), [client, chatKey, watched]);
  return {
    running: useSyncExternalStore(source.subscribe, source.isRunning, source.isRunning),
    stop: () => stopChat(client, chatKey, threadId),
  };
}

/** Follows what the client holds of the thread's rows, and never waits for it. */
function runningSource(client: ConvexReactClient, chatKey: string, threadId: string | null) {
  return {
    isRunning: () => isRunning(client, chatKey, threadId),
    subscribe(listener: () => void) {
      const ends = [subscribeToSends(listener), wishes.subscribe(listener)];
      if (threadId !== null) ends.push(client.watchQuery(threadApi.messages.listForThread, { threadId }).onUpdate(listener));
      return () => ends.forEach((end) => end());
    },
  };
}

/** Whether a reply is under way in a chat, as far as the phone knows. */
export function isRunning(client: ConvexReactClient, chatKey: string, threadId: string | null): boolean {
  const rows = threadId === null ? undefined : cachedRows(client, threadId);
  const hasArrived = (messageId: string) => rows?.findLast(({ id }) => id === messageId) !== undefined;
  const isAwaited = pendingSendsOf(chatKey).some(
    ({ stopped, sent, waits }) => !stopped && (sent ? !hasArrived(sent.assistantId) && !isRefused(client, sent.threadId) : !waits),
  );
  return isAwaited || findLiveRow(rows) !== undefined;
}

/** Whether the backend has no such thread any more: no reply comes there. */
function isRefused(client: ConvexReactClient, threadId: string): boolean {
  try {
    client.watchQuery(threadApi.messages.listForThread, { threadId }).localQueryResult();
    return false;
  } catch {
    return true;
  }
}

/** A message still on its way has its reply stopped as soon as there is one. */
function stopChat(client: ConvexReactClient, chatKey: string, threadId: string | null): void {
  const wasSending = stopSendsUnderWay(chatKey, ({ threadId: begun, assistantId, streamId }) => {
    const row = cachedRows(client, begun)?.find(({ id }) => id === assistantId);
    if (hasLock(lockOf(client, begun))) stopLockedReply(client, begun, assistantId);
    // None of its words have been seen yet.
    else if (row) stopReply(client, begun, row, '');
    else wishToStop(client, { threadId: begun, messageId: assistantId, streamId, content: shownTextOf(assistantId) ?? '' });
  });
  if (!wasSending && threadId !== null) stopLiveReply(client, threadId);
}
