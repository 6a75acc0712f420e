import type { ConvexReactClient } from 'convex/react';
import type { OptimisticLocalStore } from 'convex/browser';

import { onePress } from '@/app-state/one-press';
import { threadHost } from '@/app-state/thread-host';
import { describeConvexError } from '@/foundation/backend/errors';
import { heldAnswer } from '@/foundation/backend/held-answer';
import { tellWaits, untilDone } from '@/foundation/backend/line';
import type { ChosenModel, OutgoingMessage, SentAttachment } from '@/foundation/backend/message-parts';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { oneByOne } from '@/foundation/one-by-one';
import { compact, record } from '@/foundation/readers';
import { tellFailure } from '@/foundation/tell-failure';
import { mentionsToWire } from '@/message/mentions';
import type { ServerRow } from '@/message/server-row';
import { sendChoice } from '@/models/model-choice';

import { cachedRows } from './cached-rows';
import { hasLock, keepsWords, lockOf } from './locks';
import { writesLockedReply } from './locked-replies';
import { carrying, endEntry, markEntry, outbox, putInOutbox, waitingEntry, type OutboxEntry, type Waiting } from './outbox';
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
  /** It waits for a line, or an earlier run of the app has left it and nobody could be asked about it yet. */
  isUnsent?: true;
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
const NOT_TAKEN_BACK = "Couldn't take your message back";
const TAKEN_UP = 'It was taken up before it could be removed.';

/** The id of a message that the backend doesn't have yet. */
const SENDING = 'sending:';

/** What steers comes first: it is taken up first. */
export const inOrder = (waiting: readonly WaitingMessage[]) => [
  ...waiting.filter(({ steer }) => steer),
  ...waiting.filter(({ steer }) => !steer),
];

/** A locked thread's reply that no phone writes any more never ends: the next message stops it. */
export const endsReply = (client: ConvexReactClient, threadId: string) => hasLock(lockOf(client, threadId)) && !writesLockedReply(threadId);

/** By thread: none of its messages overtakes another, also when several have waited for a line. */
const turns = new Map<string, ReturnType<typeof oneByOne>>();
forgetOnSignOut('messages in their order', () => turns.clear());

/** Gives null when the message went, else a sentence for the person. */
export async function sendWhileReplying(
  client: ConvexReactClient,
  threadId: string | null,
  way: WhileReplyingWay,
  message: OutgoingMessage,
): Promise<string | null> {
  if (threadId === null) return 'This chat hasn’t started yet.';
  if (hasLock(lockOf(client, threadId))) return sayLocked(threadId, message);

  const { text, attachments = [], codeTarget, chosen = sendChoice() } = message;
  const isSteer = way === 'steer' && attachments.length === 0 && !codeTarget;
  const content = text.trim();
  const id = putInOutbox(
    { threadId, text: content, attachments, kind: isSteer ? 'steer' : 'queue', codeTarget },
    { isKept: keepsWords(client, threadId) },
  );
  const call = () =>
    isSteer ? plainMutation(client, threadId, queueApi.steer, { threadId, content }, carrying(id)) : enqueue(client, threadId, { ...message, chosen }, id);
  const inTurn = turns.get(threadId) ?? oneByOne();
  turns.set(threadId, inTurn);
  const going = inTurn(() => deliver(client, id, call)).catch((error: unknown) =>
    error instanceof LockedThreadError ? sayLocked(threadId, message) : refusalOf(error),
  );
  return Promise.race([tellWaits(client, going, () => markEntry(id, { waits: true })), takenBack(id)]);
}

/** Both ways carry the words as they are. An ordinary message is sealed. */
async function sayLocked(threadId: string, { text, attachments, mentions, codeTarget }: OutgoingMessage): Promise<string | null> {
  if (writesLockedReply(threadId)) return 'This thread is locked. Send your message once the reply has ended.';
  return (await threadHost()?.say(compact({ text, attachments, mentions, codeTarget }), threadId)) ? null : NOT_SENT;
}

type Queued = OutgoingMessage & { chosen: ChosenModel };

function enqueue(client: ConvexReactClient, threadId: string, { text, attachments = [], mentions, codeTarget, chosen }: Queued, id: string) {
  const message = {
    threadId,
    content: text.trim(),
    ...(attachments.length > 0 && { attachments }),
    ...mentionsToWire(mentions),
    ...(codeTarget && { codeTarget: codeTarget.taskId }),
  };
  return withSendOptions(chosen, (options) => plainMutation(client, threadId, queueApi.enqueue, { ...message, options }, carrying(id)));
}

/** Has an entry arrive, once. What the person takes back goes no more, or is taken back from the backend. */
async function deliver(client: ConvexReactClient, id: string, call: () => Promise<unknown>): Promise<null> {
  const { threadId, text, kind, takenBack: isUnwanted }: Partial<Waiting> = waitingEntry(id) ?? {};
  // It was taken back while others were in front, or its person has left.
  if (!threadId || text === undefined || isUnwanted) {
    endEntry(id);
    return null;
  }
  const forget = () => kind === 'queue' && takeQueued(threadId, text);
  // Its turn may come before the answer.
  if (kind === 'queue') noteQueued(threadId, text);
  try {
    const end = await untilDone(client, {
      async look() {
        const entry = waitingEntry(id);
        return !entry || entry.takenBack ? 'unwanted' : undefined;
      },
      call: async () => (await call(), 'arrived'),
    });
    const entry = waitingEntry(id);
    if (entry?.takenBack) forget();
    if (entry?.takenBack && end === 'arrived') {
      await removeArrived(client, entry).catch((error: unknown) => tellFailure(NOT_TAKEN_BACK, error));
    }
    return null;
  } catch (error) {
    forget();
    throw error;
  } finally {
    endEntry(id);
  }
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
    .filter((entry) => (entry.isLeft ? hasWords(entry) : entry.kind === 'steer' || entry.kind === 'queue'))
    .filter((entry) => !entry.takenBack && isIn(entry, chat))
    .map(({ id, kind, text, attachments, madeAt, isLeft, waits }) => ({
      id: SENDING + id,
      content: text,
      createdAt: madeAt,
      attachments: attachments.map(({ id: fileId, name, size, type }) => ({ id: fileId, name, size, type })),
      model: null,
      steer: kind === 'steer',
      ...((isLeft || waits) && { isUnsent: true }),
    }));

interface Said {
  text: string;
  attachments: readonly { id: string }[];
}

const filesOf = (attachments: unknown) => (Array.isArray(attachments) ? attachments : []).map((file) => String(record(file)?.id)).join();

const isAlike = ({ text, attachments }: Said, content: unknown, files: unknown) =>
  typeof content === 'string' && content.trim() === text.trim() && filesOf(files) === filesOf(attachments);

/** Among the messages of a thread, and what steered its replies. */
function timesSaid(words: Said, rows: readonly ServerRow[] = []): number {
  const steering = ({ phases }: ServerRow) => (Array.isArray(phases) ? phases.map(record).filter((phase) => phase?.kind === 'steer') : []);
  const said = rows.flatMap((row): unknown[] => (row.role === 'assistant' ? steering(row) : [row])).map(record);
  return said.filter((each) => isAlike(words, each?.content, each?.attachments)).length;
}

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

/** Takes back a message that has arrived since the person wanted it back, and tells them when its turn has come before. */
export async function removeArrived(client: ConvexReactClient, entry: OutboxEntry): Promise<void> {
  const { threadId } = entry;
  if (threadId === null) return;
  const listed = heldAnswer(client, queueApi.listForThread, { threadId });
  const waiting = (listed ?? (await client.query(queueApi.listForThread, { threadId }))) as readonly WaitingMessage[];
  const arrived = arrivedOf(entry, waiting);
  const refusal = arrived ? await removeListed(client, threadId, arrived) : TAKEN_UP;
  if (refusal !== null) tellFailure(NOT_TAKEN_BACK, refusal);
}

/**
 * Takes a waiting message back. Gives null, or a sentence for the person when that failed. Without a connection it stays: its
 * turn may come before the backend can hear of it.
 */
export async function removeWaiting(client: ConvexReactClient, threadId: string | null, queuedId: string): Promise<string | null> {
  const listed = (threadId === null ? [] : (heldAnswer(client, queueApi.listForThread, { threadId }) ?? [])) as readonly WaitingMessage[];
  if (queuedId.startsWith(SENDING)) {
    markEntry(queuedId.slice(SENDING.length), { takenBack: true, beside: listed.map(({ id }) => id) });
    return null;
  }
  const message = listed.find(({ id }) => id === queuedId);
  return onePress({ name: `take back ${queuedId}` }, () => removeListed(client, threadId, message ?? { id: queuedId }));
}

/** The reply may take a message up while its removal is on its way, and nothing takes it out of there. */
async function removeListed(
  client: ConvexReactClient,
  threadId: string | null,
  { id: queuedId, ...message }: Pick<WaitingMessage, 'id'> & Partial<WaitingMessage>,
): Promise<string | null> {
  const { content: text = '', attachments = [] } = message;
  const countSaid = () => (threadId === null ? 0 : timesSaid({ text, attachments }, cachedRows(client, threadId)));
  const before = countSaid();
  try {
    await client.mutation(
      queueApi.remove,
      { queuedId },
      { optimisticUpdate: (store) => changeWaiting(store, threadId, (waiting) => waiting.filter(({ id }) => id !== queuedId)) },
    );
  } catch (error) {
    console.warn("Couldn't take a waiting message back.", error);
    return describeConvexError(error);
  }
  return countSaid() > before ? TAKEN_UP : null;
}

function changeWaiting(
  store: OptimisticLocalStore,
  threadId: string | null,
  change: (waiting: readonly WaitingMessage[]) => readonly WaitingMessage[],
): void {
  if (threadId === null) return;
  const waiting = store.getQuery(queueApi.listForThread, { threadId });
  if (Array.isArray(waiting)) store.setQuery(queueApi.listForThread, { threadId }, change(waiting));
}
