import type { ConvexReactClient } from 'convex/react';

import { heldAnswer } from '@/foundation/backend/held-answer';
import { threadApi } from '@/foundation/backend/thread-api';
import { withWishes } from '@/foundation/backend/wishes';

import type { ServerRow } from '@/message/server-row';

const { listForThread } = threadApi.messages;

/** The messages of a thread as far as the client holds them, because the thread is or was on screen, and as they show. */
export function cachedRows(
  client: Pick<ConvexReactClient, 'watchQuery'>,
  threadId: string,
): readonly ServerRow[] | undefined {
  const rows = withWishes(listForThread, { threadId }, heldAnswer(client, listForThread, { threadId }));
  return Array.isArray(rows) ? rows : undefined;
}
