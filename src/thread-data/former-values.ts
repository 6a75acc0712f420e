import type { ConvexReactClient } from 'convex/react';

import { heldAnswer } from '@/foundation/backend/held-answer';
import { threadApi } from '@/foundation/backend/thread-api';
import { record } from '@/foundation/readers';

import { plainMutation } from './plain-calls';

const { listForThread, save } = threadApi.uiState;

/**
 * Has the backend forget what was set in a reply, once that is written anew. It should have done so itself: where it hasn't,
 * the new reply would begin with the old values.
 */
export function dropFormerValues(client: ConvexReactClient, threadId: string, messageId: string): void {
  const held: unknown = heldAnswer(client, listForThread, { threadId });
  const former = Array.isArray(held) ? held.map(record).filter((row) => row?.messageId === messageId) : [];
  if (former.length === 0) return;
  const changes = former.map((row) => ({ block: row?.block, control: row?.control, kind: 'value', reset: true }));
  plainMutation(client, threadId, save, { threadId, messageId, changes }).catch((error: unknown) =>
    console.warn("Couldn't drop what was set in a former reply.", error),
  );
}
