import type { ConvexReactClient } from 'convex/react';

import { threadApi } from '@/foundation/backend/thread-api';
import { cachedRows } from '@/thread-data/cached-rows';
import { findLiveRow } from '@/thread-data/stop-reply';

/** Waits until no reply of the thread is being written. False when that takes longer than `limit` milliseconds. */
export function whenReplyEnds(client: ConvexReactClient, threadId: string, limit: number): Promise<boolean> {
  const isOver = () => !findLiveRow(cachedRows(client, threadId));
  if (isOver()) return Promise.resolve(true);
  return new Promise((resolve) => {
    const end = (isInTime: boolean) => {
      clearTimeout(timer);
      stopWatching();
      resolve(isInTime);
    };
    const timer = setTimeout(() => end(false), limit);
    const stopWatching = client.watchQuery(threadApi.messages.listForThread, { threadId }).onUpdate(() => {
      if (isOver()) end(true);
    });
  });
}
