import type { ConvexReactClient } from 'convex/react';

import { threadApi } from '@/foundation/backend/thread-api';
import type { ServerRow } from '@/message/server-row';

import { cachedRows } from './cached-rows';
import { isStillIn } from './editions';
import { keepsWords } from './kept-threads';
import { endEntry, outbox, putInOutbox, waitingEntry, type OutboxEntry, type ValueChange } from './outbox';
import { plainMutation } from './plain-calls';

/** What was set in the blocks of a reply waits in the outbox while it is saved. */

interface ReplyPlace {
  threadId: string;
  messageId: string;
}

const { messages, uiState } = threadApi;

export async function saveValues(client: ConvexReactClient, place: ReplyPlace, changes: readonly ValueChange[]) {
  const { threadId, messageId } = place;
  const streamId = cachedRows(client, threadId)?.find(({ id }) => id === messageId)?.streamId;
  // One entry has all that is set in a reply, so that nothing older can be saved over it later.
  const earlier = outbox
    .get()
    .find((entry) => entry.kind === 'values' && entry.messageId === messageId && entry.streamId === streamId);
  const all = earlier?.changes ? withLater(earlier.changes, changes) : changes;
  const id = putInOutbox(
    { kind: 'values', ...place, streamId, text: '', attachments: [], changes: all },
    { isKept: keepsWords(client, threadId) },
  );
  if (earlier) endEntry(earlier.id);
  // What an earlier run of the app has left is not on its way yet.
  if (earlier?.isLeft && earlier.changes) void saveLeft(client, place, earlier.changes);
  try {
    return await plainMutation(client, threadId, uiState.save, { ...place, changes });
  } finally {
    endEntry(id);
  }
}

const saveLeft = (client: ConvexReactClient, place: ReplyPlace, changes: readonly ValueChange[]) =>
  plainMutation(client, place.threadId, uiState.save, { ...place, changes }).catch((error: unknown) =>
    console.warn("Couldn't save what was set in a reply.", error),
  );

const nameOf = ({ block, control }: ValueChange) => `${block} ${control}`;

function withLater(earlier: readonly ValueChange[], later: readonly ValueChange[]): ValueChange[] {
  const all = new Map(earlier.map((change) => [nameOf(change), change]));
  for (const change of later) if (!change.ifAbsent || !all.has(nameOf(change))) all.set(nameOf(change), change);
  return [...all.values()];
}

/** Saves what the app was closed over, unless the reply has been written anew. */
export async function saveLeftValues(client: ConvexReactClient, entry: OutboxEntry): Promise<void> {
  const { id, threadId, messageId, streamId, changes } = entry;
  if (threadId === null || messageId === undefined || !changes) return;
  const rows = (await client.query(messages.listForThread, { threadId })) as readonly ServerRow[];
  const reply = rows.find((row) => row.id === messageId);
  // The person may have set something in it meanwhile, which took this along.
  if (reply && isStillIn(reply, streamId) && waitingEntry(id)) await saveLeft(client, { threadId, messageId }, changes);
}
