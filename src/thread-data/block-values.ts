import type { ConvexReactClient } from 'convex/react';

import { heldAnswer } from '@/foundation/backend/held-answer';
import { threadApi } from '@/foundation/backend/thread-api';
import type { ServerRow } from '@/message/server-row';

import { cachedRows } from './cached-rows';
import { isStillIn } from './editions';
import { keepsWords } from './kept-threads';
import { endEntry, markEntry, outbox, putInOutbox, waitingEntry, type OutboxEntry, type ValueChange } from './outbox';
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
  const held = heldAnswer(client, uiState.listForThread, { threadId });
  const over = { ...savedNow(held, messageId, changes), ...(earlier && whatMayBeSaved(earlier)) };
  const id = putInOutbox(
    { kind: 'values', ...place, streamId, text: '', attachments: [], changes: all, over },
    { isKept: keepsWords(client, threadId) },
  );
  if (earlier) endEntry(earlier.id);
  // What an earlier run of the app has left, or what could not be saved, is not on its way.
  if (earlier?.isLeft && earlier.changes) void saveLeft(client, place, earlier.changes);
  try {
    const answer = await plainMutation(client, threadId, uiState.save, { ...place, changes });
    endEntry(id);
    return answer;
  } catch (error) {
    // It still shows, so it goes along with what is set next, or is tried again at the next start.
    markEntry(id, { isLeft: true });
    throw error;
  }
}

const saveLeft = (client: ConvexReactClient, place: ReplyPlace, changes: readonly ValueChange[]) =>
  plainMutation(client, place.threadId, uiState.save, { ...place, changes }).catch((error: unknown) =>
    console.warn("Couldn't save what was set in a reply.", error),
  );

const nameOf = ({ block, control }: ValueChange) => `${block} ${control}`;
const valueOf = ({ value = null }: ValueChange) => value;

/** What is saved for these controls, null where nothing is, by their names. Empty when the rows aren't known. */
function savedNow(rows: unknown, messageId: string, changes: readonly ValueChange[]): Record<string, unknown[]> {
  if (!Array.isArray(rows)) return {};
  const saved = (rows as (ValueChange & { messageId: string })[]).filter((row) => row.messageId === messageId);
  const values = new Map(saved.map((row) => [nameOf(row), valueOf(row)]));
  return Object.fromEntries(changes.map(nameOf).map((name) => [name, [values.get(name) ?? null]]));
}

/** A value that is on its way may arrive unseen. */
const whatMayBeSaved = ({ over = {}, changes = [] }: OutboxEntry): Record<string, unknown[]> =>
  Object.fromEntries(
    changes.flatMap((change) => {
      const values = over[nameOf(change)];
      return values ? [[nameOf(change), [...values, valueOf(change)]]] : [];
    }),
  );

const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other);

function withLater(earlier: readonly ValueChange[], later: readonly ValueChange[]): ValueChange[] {
  const all = new Map(earlier.map((change) => [nameOf(change), change]));
  for (const change of later) if (!change.ifAbsent || !all.has(nameOf(change))) all.set(nameOf(change), change);
  return [...all.values()];
}

/**
 * Saves what the app was closed over, unless the reply has been written anew. What another device or tab has set in a
 * control since then stays.
 */
export async function saveLeftValues(client: ConvexReactClient, entry: OutboxEntry): Promise<void> {
  const { id, threadId, messageId, streamId, changes, over } = entry;
  if (threadId === null || messageId === undefined || !changes) return;
  const rows = (await client.query(messages.listForThread, { threadId })) as readonly ServerRow[];
  const reply = rows.find((row) => row.id === messageId);
  const saved: unknown = await client.query(uiState.listForThread, { threadId }).catch(() => undefined);
  const now = savedNow(saved, messageId, changes);
  const isUntouched = (change: ValueChange) => {
    const [value] = now[nameOf(change)] ?? [];
    return value === undefined || (over?.[nameOf(change)]?.some((each) => isSame(each, value)) ?? true);
  };
  const due = changes.filter(isUntouched);
  // The person may have set something in it meanwhile, which took this along.
  if (due.length > 0 && reply && isStillIn(reply, streamId) && waitingEntry(id)) {
    await saveLeft(client, { threadId, messageId }, due);
  }
}
