import type { ConvexReactClient } from 'convex/react';
import type { OptimisticLocalStore } from 'convex/browser';

import { onePress } from '@/app-state/one-press';
import { threadHost } from '@/app-state/thread-host';
import { describeConvexError } from '@/foundation/backend/errors';
import { heldAnswer } from '@/foundation/backend/held-answer';
import { untilDone } from '@/foundation/backend/line';
import type { OutgoingMessage, SentAttachment } from '@/foundation/backend/message-parts';
import { compact } from '@/foundation/readers';
import { mentionsToWire } from '@/message/mentions';

import { isAlike, isDelivered, standing } from './delivered';
import { hasLock, keepsWords, lockOf } from './locks';
import { writesLockedReply } from './locked-replies';
import { endEntry, markEntry, outbox, putInOutbox, waitingEntry, type OutboxEntry, type Waiting } from './outbox';
import { LockedThreadError, plainMutation } from './plain-calls';
import { queueApi } from './queue-api';
import { noteQueued, takeQueued } from './queued-here';
import { withSendOptions } from './send-options';

/** What is sent while a reply is written: words that steer it, or a message that waits for its end. */

export interface WaitingMessage {
  id: string;
  content: string;
  createdAt: number;
  attachments: readonly Pick<SentAttachment, 'id' | 'name' | 'size' | 'type'>[];
  model: string | null;
  /** It steers the reply under way. */
  steer: boolean;
  sender?: string;
  /** An earlier run of the app has sent it, and nobody could be asked yet whether it has arrived. */
  isLeft?: true;
}

/** The chat that a message is written in. */
export interface WrittenIn {
  threadId: string | null;
  projectId?: string | null;
  temporary?: boolean;
}

/** Words can steer the reply under way. All else waits for its end. */
export type WhileReplyingWay = 'steer' | 'queue';

/** The person has been told why in a dialog, or is in another chat by now. */
const NOT_SENT = 'Your message wasn’t sent.';

/** The id of a message that the backend doesn't have yet. */
const SENDING = 'sending:';

/** What steers comes first: it is taken up first. */
export const inTurn = (waiting: readonly WaitingMessage[]) => [
  ...waiting.filter(({ steer }) => steer),
  ...waiting.filter(({ steer }) => !steer),
];

/** Gives null when the message went, else a sentence for the person. */
export async function sendWhileReplying(
  client: ConvexReactClient,
  threadId: string | null,
  way: WhileReplyingWay,
  { text, attachments = [], mentions, codeTarget }: OutgoingMessage,
): Promise<string | null> {
  if (threadId === null) return 'This chat hasn’t started yet.';
  // Both ways carry the words as they are.
  const sayLocked = async () => {
    if (writesLockedReply(threadId)) return 'This thread is locked. Send your message once the reply has ended.';
    // Nobody writes the reply any more, so it would never end. An ordinary message stops it first.
    const message = { text, attachments, mentions, codeTarget };
    return (await threadHost()?.say(compact(message), threadId)) ? null : NOT_SENT;
  };
  if (hasLock(lockOf(client, threadId))) return sayLocked();

  const content = text.trim();
  const isSteer = way === 'steer' && attachments.length === 0 && !codeTarget;
  const words = { threadId, text: content, attachments };
  const id = putInOutbox(
    { ...words, kind: isSteer ? 'steer' : 'queue', codeTarget, ...standing(client, words) },
    { isKept: keepsWords(client, threadId) },
  );
  const call = async () => {
    if (isSteer) return plainMutation(client, threadId, queueApi.steer, { threadId, content });
    // Its turn may come before the answer.
    noteQueued(threadId, content);
    const message = {
      threadId,
      content,
      ...(attachments.length > 0 && { attachments }),
      ...mentionsToWire(mentions),
      ...(codeTarget && { codeTarget: codeTarget.taskId }),
    };
    return withSendOptions((options) => plainMutation(client, threadId, queueApi.enqueue, { ...message, options }));
  };
  const deliver = async () => {
    try {
      await untilDone(client, {
        async look() {
          const entry = waitingEntry(id);
          return !entry || entry.takenBack || (await isDelivered(client, entry)) || undefined;
        },
        call: async () => (await call(), true),
      });
      const entry = waitingEntry(id);
      if (entry?.takenBack) {
        takeQueued(threadId, content);
        await removeArrived(client, entry);
      }
      return null;
    } catch (error) {
      takeQueued(threadId, content);
      if (!(error instanceof LockedThreadError)) return refusalOf(error);
      endEntry(id);
      return await sayLocked();
    } finally {
      endEntry(id);
    }
  };
  return Promise.race([deliver(), takenBack(id)]);
}

/** Comes true when the person takes the message back while it is on its way. */
const takenBack = (id: string) =>
  new Promise<null>((resolve) => {
    const end = outbox.subscribe(() => {
      const entry = waitingEntry(id);
      if (entry && !entry.takenBack) return;
      end();
      if (entry) resolve(null);
    });
  });

function refusalOf(error: unknown): string {
  console.warn("Couldn't send a message while the reply was written.", error);
  return describeConvexError(error);
}

const isIn = (entry: Waiting, { threadId, projectId = null, temporary = false }: WrittenIn) =>
  entry.threadId === threadId && (threadId !== null || (!temporary && (entry.projectId ?? null) === projectId));

const hasWords = ({ kind }: Waiting) => kind !== 'edit' && kind !== 'values';

/** What is on its way to wait in a thread, as the backend will list it, and what an earlier run has left in this chat. */
export const onTheirWay = (entries: readonly Waiting[], chat: WrittenIn): WaitingMessage[] =>
  entries
    .filter((entry) => (entry.isLeft ? !entry.isBack && hasWords(entry) : entry.kind === 'steer' || entry.kind === 'queue'))
    .filter((entry) => !entry.takenBack && isIn(entry, chat))
    .map(({ id, kind, text, attachments, madeAt, isLeft }) => ({
      id: SENDING + id,
      content: text,
      createdAt: madeAt,
      attachments: attachments.map(({ id: fileId, name, size, type }) => ({ id: fileId, name, size, type })),
      model: null,
      steer: kind === 'steer',
      ...(isLeft && { isLeft }),
    }));

/** As what the backend lists a message that was taken back on its way. */
const arrivedOf = (entry: OutboxEntry, waiting: readonly WaitingMessage[]) =>
  waiting.findLast(
    ({ id, content, steer, attachments }) =>
      !entry.beside?.includes(id) && steer === (entry.kind === 'steer') && isAlike(entry, content, attachments),
  );

/** What the backend lists, without what is about to be taken back from there. */
export function stillWanted(listed: readonly WaitingMessage[], entries: readonly Waiting[], threadId: string | null) {
  const gone = entries
    .filter((entry) => entry.takenBack && entry.threadId === threadId)
    .map((entry) => arrivedOf(entry, listed));
  return gone.length > 0 ? listed.filter((each) => !gone.includes(each)) : listed;
}

/** Takes back a message that was still on its way when the person wanted it back, unless its turn has come. */
export async function removeArrived(client: ConvexReactClient, entry: OutboxEntry): Promise<void> {
  const { threadId } = entry;
  if (threadId === null) return;
  const listed = heldAnswer(client, queueApi.listForThread, { threadId });
  const waiting = (listed ?? (await client.query(queueApi.listForThread, { threadId }))) as readonly WaitingMessage[];
  const arrived = arrivedOf(entry, waiting);
  if (arrived) await refusalTo(removeListed(client, threadId, arrived.id));
}

/**
 * Takes a waiting message back. Gives null, or a sentence for the person when that failed. Without a connection it stays: its
 * turn may come before the backend can hear of it.
 */
export async function removeWaiting(client: ConvexReactClient, threadId: string | null, queuedId: string): Promise<string | null> {
  if (queuedId.startsWith(SENDING)) {
    const listed = threadId === null ? [] : (heldAnswer(client, queueApi.listForThread, { threadId }) ?? []);
    const beside = (listed as readonly WaitingMessage[]).map(({ id }) => id);
    markEntry(queuedId.slice(SENDING.length), { takenBack: true, beside });
    return null;
  }
  const press = { name: `take back ${queuedId}` };
  return refusalTo(onePress(client, press, () => removeListed(client, threadId, queuedId)));
}

const removeListed = (client: ConvexReactClient, threadId: string | null, queuedId: string) =>
  client.mutation(
    queueApi.remove,
    { queuedId },
    { optimisticUpdate: (store) => changeWaiting(store, threadId, (waiting) => waiting.filter(({ id }) => id !== queuedId)) },
  );

const refusalTo = (removal: Promise<unknown>): Promise<string | null> =>
  removal.then(
    () => null,
    (error: unknown) => {
      console.warn("Couldn't take a waiting message back.", error);
      return describeConvexError(error);
    },
  );

function changeWaiting(
  store: OptimisticLocalStore,
  threadId: string | null,
  change: (waiting: readonly WaitingMessage[]) => readonly WaitingMessage[],
): void {
  if (threadId === null) return;
  const waiting = store.getQuery(queueApi.listForThread, { threadId });
  if (Array.isArray(waiting)) store.setQuery(queueApi.listForThread, { threadId }, change(waiting));
}
