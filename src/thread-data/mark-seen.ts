import { useConvex, useConvexAuth } from 'convex/react';
import { useEffect } from 'react';

import { api } from '@/foundation/backend/api';
import { useAppActive } from '@/foundation/visibility';

import type { ThreadSummary } from './thread-summaries';

const { listForCurrentUser, markThreadSeen } = api.threads;

/** Tells the backend that the person has seen a thread: when it is shown, and whenever they come back to the app. */
export function useMarkSeen(threadId: string | null, isShown: boolean, isReplying: boolean): void {
  const client = useConvex();
  const { isAuthenticated } = useConvexAuth();
  const isSeen = useAppActive() && isShown && !isReplying && isAuthenticated;

  useEffect(() => {
    if (threadId === null || !isSeen) return;
    client
      .mutation(
        markThreadSeen,
        { threadId },
        {
          optimisticUpdate(store) {
            const threads = store.getQuery(listForCurrentUser, {});
            if (Array.isArray(threads)) store.setQuery(listForCurrentUser, {}, withSeen(threads, threadId));
          },
        },
      )
      // The next look at the thread tells it again.
      .catch(() => {});
  }, [client, threadId, isSeen]);
}

const withSeen = (threads: readonly ThreadSummary[], threadId: string) =>
  threads.map((thread) => (thread.id === threadId && thread.unseen ? { ...thread, unseen: false } : thread));
