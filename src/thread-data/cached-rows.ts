import type { ConvexReactClient } from 'convex/react';

import { heldAnswer } from '@/foundation/backend/held-answer';
import { threadApi } from '@/foundation/backend/thread-api';

import type { ServerRow } from '@/message/server-row';

/** The messages of a thread as far as the client holds them, because the thread is or was on screen. */
export function cachedRows(
  client: Pick<ConvexReactClient, 'watchQuery'>,
  threadId: string,
): readonly ServerRow[] | undefined {
  const rows = heldAnswer(client, threadApi.messages.listForThread, { threadId });
  return Array.isArray(rows) ? rows : undefined;
}
