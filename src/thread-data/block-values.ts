import type { ConvexReactClient } from 'convex/react';

import { hurryValues } from '@/app-state/hurry-values';
import { isThreadShutError } from '@/foundation/backend/errors';
import { heldAnswer } from '@/foundation/backend/held-answer';
import { LostLine, untilDone } from '@/foundation/backend/line';
import { threadApi } from '@/foundation/backend/thread-api';
import { jsonEqual } from '@/foundation/json-equal';
import { number, record } from '@/foundation/readers';
import type { ServerRow } from '@/message/server-row';

import { awaitedValues } from './awaited-values';
import { cachedRows } from './cached-rows';
import { editionWith, isStillIn, lastStreamOf } from './editions';
import { keepsWords } from './locks';
import {
  endEntry,
  markEntry,
  outbox,
  putInOutbox,
  type OutboxEntry,
  type ValueChange,
  type Waiting,
} from './outbox';
import { plainMutation } from './plain-calls';

/** What was set in the blocks of a reply waits in the outbox while it is saved. */

interface ReplyPlace {
  threadId: string;
  messageId: string;
}

const { messages, uiState } = threadApi;

/** The phone may not know the reply's stream. */
const valuesOf = (messageId: string, streamId: string | undefined) =>
  outbox
    .get()
    .find((entry) => entry.kind === 'values' && entry.messageId === messageId && (isStillIn(entry, streamId) || streamId === undefined));

/** What waits to be saved in this edition of a reply. */
export const waitingValues = (entries: readonly Waiting[], messageId: string, edition: string) =>
  entries.find(
    (entry) => entry.kind === 'values' && entry.messageId === messageId && editionWith(messageId, entry.streamId) === edition,
  )?.changes;

/** `shown`: the saved values that the person sees, in case that the client holds none. */
export async function saveValues(
  client: ConvexReactClient,
  place: ReplyPlace,
  changes: readonly ValueChange[],
  shown?: readonly unknown[],
) {
  const { threadId, messageId } = place;
  const stream = cachedRows(client, threadId)?.find(({ id }) => id === messageId)?.streamId ?? lastStreamOf(messageId);
  // One entry has all that is set in a reply, so that nothing older can be saved over it later.
  const earlier = valuesOf(messageId, stream);
  const streamId = stream ?? earlier?.streamId;
  const all = earlier?.changes ? withLater(earlier.changes, changes) : changes;
  const saved = heldAnswer(client, uiState.listForThread, { threadId }) ?? shown;
  const over = { ...savedNow(saved, messageId, changes), ...(earlier && whatMayBeSaved(earlier)) };
  const id = putInOutbox(
    { kind: 'values', ...place, streamId, text: '', attachments: [], changes: all, over },
    { isKept: keepsWords(client, threadId) },
  );
  if (earlier) endEntry(earlier.id);
  try {
    const isSaved = await saveInTurn(client, place, streamId, earlier?.isLeft ? earlier.changes : undefined);
    endEntry(id);
    return { saved: isSaved ? changes.length : 0 };
  } catch (error) {
    if (isThreadShutError(error)) endEntry(id);
    // It still shows, so it goes along with what is set next, or is tried again at the next start.
    else markEntry(id, { isLeft: true });
    throw error;
  }
}

const save = (client: ConvexReactClient, place: ReplyPlace, changes: readonly ValueChange[]) =>
  plainMutation(client, place.threadId, uiState.save, { ...place, changes }, { atOnce: true });

/** A former value that is refused once more holds up no other. */
const saveLeft = async (client: ConvexReactClient, place: ReplyPlace, changes: readonly ValueChange[]) => {
  if (changes.length === 0) return;
  await save(client, place, changes).catch((error: unknown) => {
    if (error instanceof LostLine) throw error;
    console.warn("Couldn't save what was set in a reply.", error);
  });
};

/**
 * Saves what waits of a reply, with what is set until the line carries: nothing when the reply has been written anew, and
 * nothing in place of what another device or tab has set since. `left`: what an earlier run of the app has left, or what could
 * not be saved. Tells whether the backend has taken the rest.
 */
function saveInTurn(
  client: ConvexReactClient,
  place: ReplyPlace,
  streamId: string | undefined,
  left: readonly ValueChange[] = [],
): Promise<boolean> {
  const { threadId, messageId } = place;
  const earlier = awaitedValues.get(messageId);
  if (earlier?.saving) return earlier.saving;
  let due: readonly ValueChange[] = [];
  let handOver = () => {};
  const sending = new Promise<void>((resolve) => (handOver = resolve));
  const letGo = () => awaitedValues.get(messageId) === mine && awaitedValues.delete(messageId);
  const work = {
    isLeft: true,
    async look() {
      const [rows, saved] = await Promise.all([
        client.query(messages.listForThread, { threadId }) as Promise<readonly ServerRow[]>,
        client.query(uiState.listForThread, { threadId }).catch(() => undefined),
      ]);
      hurryValues();
      letGo();
      const entry = valuesOf(messageId, streamId);
      const reply = rows.find(({ id }) => id === messageId);
      const isMeant = entry && reply && (entry.streamId === undefined || isStillIn(reply, entry.streamId));
      due = isMeant ? untouched(entry, saved) : [];
      return due.length === 0 || undefined;
    },
    async call() {
      const others = due.filter((change) => !left.includes(change));
      const answers = Promise.all([
        saveLeft(client, place, due.filter((change) => left.includes(change))),
        others.length > 0 && save(client, place, others),
      ]);
      handOver();
      const [, answer] = await answers;
      return answer === false || number(record(answer)?.saved) === others.length;
    },
  };
  // It takes its place first: the first call hurries what is set in other blocks, which then goes along.
  const saving = Promise.resolve()
    .then(() => untilDone(client, work))
    .finally(() => {
      letGo();
      handOver();
    });
  const mine = { threadId, saving, sending };
  awaitedValues.set(messageId, mine);
  return saving;
}

/** Saves what the app was closed over. */
export const saveLeftValues = async (client: ConvexReactClient, { threadId, messageId, streamId, changes }: OutboxEntry) =>
  threadId !== null && messageId !== undefined && saveInTurn(client, { threadId, messageId }, streamId, changes);

const nameOf = ({ block, control }: ValueChange) => `${block} ${control}`;
const valueOf = ({ value = null }: ValueChange) => value;

/** What is saved for these controls, null where nothing is, by their names. Empty when the rows aren't known. */
function savedNow(rows: unknown, messageId: string | undefined, changes: readonly ValueChange[]): Record<string, unknown[]> {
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

function withLater(earlier: readonly ValueChange[], later: readonly ValueChange[]): ValueChange[] {
  const all = new Map(earlier.map((change) => [nameOf(change), change]));
  for (const change of later) if (!change.ifAbsent || !all.has(nameOf(change))) all.set(nameOf(change), change);
  return [...all.values()];
}

/** The changes of an entry whose controls no other device or tab has set since. `saved`: the saved values by now. */
function untouched({ messageId, changes = [], over }: OutboxEntry, saved: unknown): ValueChange[] {
  const now = savedNow(saved, messageId, changes);
  return changes.filter((change) => {
    const [value] = now[nameOf(change)] ?? [];
    return value === undefined || (over?.[nameOf(change)]?.some((each) => jsonEqual(each, value)) ?? true);
  });
}
