import { useConvex, useConvexAuth } from 'convex/react';
import { useMemo, useSyncExternalStore } from 'react';

import { threadApi } from '@/foundation/backend/thread-api';
import { lastWritten } from '@/message/written';
import { cachedRows } from '@/thread-data/cached-rows';
import { pendingSendsOf, subscribeToSends } from '@/thread-data/chat-book';

import { createPlanReader } from './island-plan';

/** The plan of the newest message of a chat. There is none while a message is being sent. */
export function useIslandPlan(chatKey: string, threadId: string | null) {
  const client = useConvex();
  const { isAuthenticated } = useConvexAuth();
  const followed = isAuthenticated ? threadId : null;

  const source = useMemo(() => {
    const read = createPlanReader();
    return {
      subscribe(tell: () => void) {
        const stops = [subscribeToSends(tell)];
        if (followed !== null) {
          stops.push(client.watchQuery(threadApi.messages.listForThread, { threadId: followed }).onUpdate(tell));
        }
        return () => stops.forEach((stop) => stop());
      },
      get() {
        if (followed === null || pendingSendsOf(chatKey).length > 0) return null;
        return read(lastWritten(cachedRows(client, followed)));
      },
    };
  }, [client, chatKey, followed]);
  return useSyncExternalStore(source.subscribe, source.get, source.get);
}
