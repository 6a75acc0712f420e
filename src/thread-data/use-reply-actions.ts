import { useConvex } from 'convex/react';
import { useMemo } from 'react';

import { createReplyActions, type ReplyActions } from './reply-actions';

/** The same record for as long as the thread is, so that the rows which get it needn't be drawn again. */
export function useReplyActions(threadId: string | null): ReplyActions {
  const client = useConvex();
  return useMemo(() => createReplyActions(client, threadId), [client, threadId]);
}
