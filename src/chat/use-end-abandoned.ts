import { useConvex } from 'convex/react';
import { useEffect } from 'react';

import { isLiveRow } from '@/message/message';
import type { ServerRow } from '@/message/server-row';
import { endAbandonedReply } from '@/thread-data/locked-writing';

/** While a locked thread is on screen, a reply that another device has left half written doesn't stay so for ever. */
export function useEndAbandoned(threadId: string | null, rows: readonly ServerRow[] | undefined): void {
  const client = useConvex();
  const { id: assistantId, createdAt } = rows?.findLast(isLiveRow) ?? {};
  useEffect(() => {
    if (threadId === null || assistantId === undefined || createdAt === undefined) return;
    return endAbandonedReply(client, { threadId, assistantId }, createdAt);
  }, [client, threadId, assistantId, createdAt]);
}
