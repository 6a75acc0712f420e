import { useConvex, useConvexAuth } from 'convex/react';

import { threadApi } from '@/foundation/backend/thread-api';
import { useSteadyCallback } from '@/platform/steady-callback';

/** How long the answers wait for the thread to open. */
const KEPT_MS = 5000;

/** Asks for what a thread shows before it opens. */
export function usePrewarmThread(): (threadId: string) => void {
  const client = useConvex();
  const { isAuthenticated } = useConvexAuth();
  return useSteadyCallback((threadId: string) => {
    if (!isAuthenticated) return;
    for (const query of [threadApi.messages.listForThread, threadApi.uiState.listForThread]) {
      client.prewarmQuery({ query, args: { threadId }, extendSubscriptionFor: KEPT_MS });
    }
  });
}
