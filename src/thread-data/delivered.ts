import type { ConvexReactClient } from 'convex/react';

import { signedInUserId } from '@/auth/signed-in-user';
import { api } from '@/foundation/backend/api';
import { freshAnswer } from '@/foundation/backend/fresh-answer';
import { heldAnswer } from '@/foundation/backend/held-answer';
import { isUpToDate } from '@/foundation/backend/line';
import { threadApi } from '@/foundation/backend/thread-api';
import { record } from '@/foundation/readers';
import type { ServerRow } from '@/message/server-row';

import { cachedRows } from './cached-rows';
import type { SentTurn } from './chat-book';
import { checkThreads, keptThreads } from './kept-threads';
import { markEntry, outbox, waitingEntry, type OutboxEntry } from './outbox';
import { queueApi } from './queue-api';

/**
 * Whether the backend has a message whose answer was lost. People say "go on" many times, so it counts: there must be
 * more messages with these words and files than there were, and than were on their way before this one.
 */

interface Words {
  text: string;
  attachments: readonly { id: string }[];
}

/** So many of the newest threads are looked into for the first message of a chat. */
const MOST_THREADS = 20;

const filesOf = (attachments: unknown) =>
  (Array.isArray(attachments) ? attachments : []).map((file) => String(record(file)?.id)).join();

export function isAlike({ text, attachments }: Words, content: unknown, files: unknown): boolean {
  return typeof content === 'string' && content.trim() === text.trim() && filesOf(files) === filesOf(attachments);
}

/** Among the messages of a thread, what steered its replies, and what waits for the end of one. */
export function countAlike(words: Words, rows: unknown, queued: unknown): number {
  const all = [rows, queued].flatMap((answer) => (Array.isArray(answer) ? answer : [])).map(record);
  const said = all.flatMap((row) => {
    if (row?.role !== 'assistant') return [row];
    return Array.isArray(row.phases) ? row.phases.map(record).filter((phase) => phase?.kind === 'steer') : [];
  });
  return said.filter((each) => isAlike(words, each?.content, each?.attachments)).length;
}

/** What there is when a message is sent, as far as the phone knows. It tells later whether the message has arrived. */
export function standing(
  client: Pick<ConvexReactClient, 'watchQuery'>,
  message: Words & Pick<OutboxEntry, 'threadId'> & { id?: string },
): Pick<OutboxEntry, 'alike' | 'since'> {
  const { threadId, id } = message;
  // What leaves now comes before all that has never left.
  const isBefore = (entry: OutboxEntry) => entry.id !== id && !(id !== undefined && entry.unsent);
  const sent = outbox.get().filter((entry) => entry.kind !== 'edit' && entry.threadId === threadId && isBefore(entry));
  const before = sent.filter((entry) => isAlike(message, entry.text, entry.attachments));
  if (threadId === null) {
    const live = checkThreads(heldAnswer(client, api.threads.listForCurrentUser, {}));
    const threads = live ?? keptThreads(signedInUserId() ?? '');
    return threads ? { alike: before.length, since: threads.reduce((last, each) => Math.max(last, each.createdAt), 0) } : {};
  }
  const rows = cachedRows(client, threadId);
  const queued = heldAnswer(client, queueApi.listForThread, { threadId });
  return rows ? { alike: before.length + countAlike(message, rows, queued) } : {};
}

/** For a new entry: without a line it stays on the phone. */
export const unsentWithout = (client: Pick<ConvexReactClient, 'connectionState'>): Pick<OutboxEntry, 'unsent'> =>
  isUpToDate(client) ? {} : { unsent: true };

/** To be called right before an entry leaves. From then on it may have arrived. */
export function noteLeaving(client: ConvexReactClient, id: string | undefined): void {
  const entry = id === undefined ? undefined : waitingEntry(id);
  if (entry?.unsent) markEntry(entry.id, { unsent: undefined, ...standing(client, entry) });
}

/** False also when nobody knows: what is offered once more can be thrown away, what is lost can't be had back. */
export async function isDelivered(client: ConvexReactClient, entry: OutboxEntry): Promise<boolean> {
  const { threadId, alike, since, unsent } = entry;
  if (unsent || alike === undefined) return false;
  const countIn = async (id: string) => {
    const [rows, queued] = await Promise.all([
      freshAnswer(client, threadApi.messages.listForThread, { threadId: id }),
      freshAnswer(client, queueApi.listForThread, { threadId: id }).catch(() => []),
    ]);
    return countAlike(entry, rows, queued);
  };
  if (threadId !== null) return (await countIn(threadId)) > alike;
  if (since === undefined) return false;
  const counts = await Promise.all((await newestThreads(client, since)).map(countIn));
  return counts.filter((count) => count > 0).length > alike;
}

async function newestThreads(client: ConvexReactClient, since: number): Promise<string[]> {
  const threads = checkThreads(await freshAnswer(client, api.threads.listForCurrentUser, {})) ?? [];
  const newer = threads.filter(({ createdAt, locked }) => createdAt > since && !locked);
  return newer.sort((one, other) => other.createdAt - one.createdAt).slice(0, MOST_THREADS).map(({ id }) => id);
}

/** The turn of a message that has arrived though its answer was lost. */
export async function arrivedTurn(client: ConvexReactClient, id: string | undefined): Promise<SentTurn | undefined> {
  const entry = id === undefined ? undefined : waitingEntry(id);
  if (!entry || !(await isDelivered(client, entry))) return undefined;
  const threads = entry.threadId === null ? await newestThreads(client, entry.since ?? 0) : [entry.threadId];
  for (const threadId of threads) {
    const rows = (await freshAnswer(client, threadApi.messages.listForThread, { threadId })) as readonly ServerRow[];
    const place = rows.findLastIndex((row) => row.role === 'user' && isAlike(entry, row.content, row.attachments));
    const [message, reply] = [rows[place], rows[place + 1]];
    // A reply that has ended may have lost its stream.
    if (message && reply) return { threadId, userMessageId: message.id, assistantId: reply.id, streamId: reply.streamId ?? '' };
  }
  return undefined;
}
