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
            const threads: readonly ThreadSummary[] | undefined = store.getQuery(listForCurrentUser, {});
            if (!threads?.some(({ id, unseen }) => id === threadId && unseen)) return;
            const seen = threads.map((thread) => (thread.id === threadId ? { ...thread, unseen: false } : thread));
            store.setQuery(listForCurrentUser, {}, seen);
          },
        },
      )
      // The next look at the thread tells it again.
      .catch(() => {});
  }, [client, threadId, isSeen]);
}
