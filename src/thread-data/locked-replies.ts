import type { ConvexReactClient } from 'convex/react';

import { inTime } from '@/foundation/backend/in-time';
import { connectionOf, soonCarries } from '@/foundation/backend/line';
import type { Read } from '@/foundation/backend/read';
import { threadApi } from '@/foundation/backend/thread-api';
import { beginningOf } from '@/foundation/beginning-of';
import { tellFailure } from '@/foundation/tell-failure';
import { lockedApi } from '@/locked/locked-api';
import { chooseLockedModel, readLockedModelPolicy, WANTED_MODEL } from '@/locked/locked-models';
import { openRows } from '@/locked/locked-rows';
import { lockedStreamOf, renewReply } from '@/locked/locked-streams';
import { clearLockedTurn, showLockedTurn, stopLockedTurn, type WireMessage } from '@/locked/locked-turns';
import { seal, sealText, UNREADABLE } from '@/locked/sealed-text';
import { readKey } from '@/locked/thread-keys';
import { dropTurns, underWay, unstored, type UnderWay } from '@/locked/turns-under-way';
import { opensLock } from '@/locked/unlock';
import { isLiveRow } from '@/message/message';
import type { ServerRow } from '@/message/server-row';
import { randomBytes } from '@/platform/random-bytes';

import { cachedRows } from './cached-rows';
import type { SentTurn } from './chat-book';
import { drive, LockedSendError, startTurn, stopTurn, store, writeAndStore } from './locked-writing';
import { NO_NEW_REPLY, tellNotSaved, type Saved } from './message-edit';
import { changeRow } from './optimistic-rows';
import { endEntry, putInOutbox } from './outbox';
import { replyAsRead } from './reply-as-read';
import { wishToStop } from './stop-wish';

/**
 * The messages of locked threads. The phone itself has their replies written: it opens the thread's words, has a model
 * answer that keeps no data, and stores what comes in sealed form.
 */

export const NO_LOCKED_FILES = "A locked thread can't take files on the phone yet. Send the words on their own.";
const OTHER_LOCK = 'This thread was locked anew on another device. Open it with its new password and try again.';
const MOST_TITLE = 48;

/** Gives the turn, and what begins to write its reply. Null when nothing was sent; the person has been told why. */
export async function sendLockedMessage(
  client: ConvexReactClient,
  threadId: string,
  words: string,
  attachmentCount: number,
): Promise<{ turn: SentTurn; start: () => void } | null> {
  try {
    if (attachmentCount > 0) throw new LockedSendError(NO_LOCKED_FILES);
    const key = await sealingKeyFor(client, threadId);
    const text = words.trim();
    stopLockedReply(client, threadId);
    await allStored(threadId);
    const [policy, rows] = await Promise.all([readLockedModelPolicy(client), readOpenedRows(client, threadId, key)]);
    const model = modelFor(WANTED_MODEL, policy);
    const isFirst = rows.length === 0;
    const { userMessageId, assistantId } = await client.mutation(lockedApi.sendLockedMessage, {
      threadId,
      content: sealText(key, text),
      model,
      thinking: true,
      ...(isFirst && { lockedTitle: seal(key, titleFromPrompt(text), randomBytes) }),
    });
    const messages = [...toWire(rows), { role: 'user', content: text }];
    return {
      turn: { threadId, userMessageId, assistantId, streamId: lockedStreamOf(assistantId) },
      start: () => drive(client, { threadId, assistantId }, key, { model, thinking: true, messages }),
    };
  } catch (error) {
    say("Couldn't send your message", error);
    return null;
  }
}

/** Writes a reply anew from its beginning, also one that was only to go on. */
export async function retryLockedReply(client: ConvexReactClient, threadId: string, replyId: string): Promise<boolean> {
  const key = keyFor(threadId);
  const read = replyAsRead(client, threadId, replyId);
  await soonCarries(client);
  const rows = await readOpenedRows(client, threadId, key);
  const place = rows.findIndex(({ id }) => id === replyId);
  const reply = rows[place];
  if (!reply) return false;
  const model = modelFor(reply.model ?? WANTED_MODEL, await readLockedModelPolicy(client));
  await writeAgain(client, threadId, { reply, read }, model, rows.slice(0, place), key);
  return true;
}

/** Changes a message of the person, which said `over` when they began, and writes the reply to it anew. */
export async function editLockedMessage(
  client: ConvexReactClient,
  threadId: string,
  messageId: string,
  text: string,
  over: string,
): Promise<Saved> {
  // It shows at once, and is nowhere else until it is sealed.
  const entry = putInOutbox({ kind: 'edit', threadId, messageId, text, attachments: [] }, { isKept: false });
  let now: string | undefined;
  try {
    const key = await sealingKeyFor(client, threadId);
    const rows = await readOpenedRows(client, threadId, key);
    const place = rows.findIndex(({ id }) => id === messageId);
    const message = rows[place];
    if (!message) throw new Error('Somebody has deleted the message.');
    const reply = rows.slice(place + 1).find(({ role }) => role === 'assistant');
    // Once the edit is stored, a refusal would be told as if it weren't.
    const model = reply && modelFor(reply.model ?? WANTED_MODEL, await readLockedModelPolicy(client));

    const content = sealText(key, text);
    const wordsNow = async () => (now = (await readOpenedRows(client, threadId, key)).find(({ id }) => id === messageId)?.content);
    const answer = reply && { reply, read: replyAsRead(client, threadId, reply.id) };
    await client.mutation(
      lockedApi.editLockedMessage,
      { threadId, messageId, content, read: { was: over, now: wordsNow } },
      {
        optimisticUpdate: (store) =>
          changeRow(store, threadId, messageId, (row) => ({ ...row, content, sealed: true })),
      },
    );
    if (!answer || !model) return true;
    const earlier = [...rows.slice(0, place), { ...message, content: text }];
    await writeAgain(client, threadId, answer, model, earlier, key).catch((error: unknown) => say(NO_NEW_REPLY, error));
    return true;
  } catch (error) {
    return tellNotSaved(error instanceof LockedSendError ? error.message : error, now);
  } finally {
    endEntry(entry);
  }
}

/** Stops a reply where the person has read to: the given one, or the one that is being written. */
export function stopLockedReply(client: ConvexReactClient, threadId: string, replyId?: string): void {
  const assistantId = replyId ?? cachedRows(client, threadId)?.findLast(isLiveRow)?.id;
  if (assistantId === undefined) return;
  const reply = { threadId, assistantId };

  const turn = underWay.get(assistantId);
  if (turn) return stopTurn(assistantId, turn);
  const kept = unstored.get(assistantId);
  if (kept) {
    startTurn(reply, (again) => store(client, reply, kept.finished, kept.key, again));
    return;
  }
  // Another phone writes it, or a run of this app that has ended.
  wishToStop(client, { threadId, messageId: assistantId, content: '' });
}

/** Whether this phone has a reply of the thread under way. One that an earlier run has left never ends by itself. */
export const writesLockedReply = (threadId: string) => turnsOf(threadId).length > 0;

/** The thread is gone: its replies end without a word. */
export function dropLockedReplies(threadId: string): void {
  dropTurns(turnsOf(threadId));
  for (const [assistantId, turn] of underWay) {
    if (turn.threadId !== threadId) continue;
    stopLockedTurn(assistantId);
    clearLockedTurn(assistantId);
  }
}

const turnsOf = (threadId: string) => [...underWay.values()].filter((turn) => turn.threadId === threadId);

const allStored = (threadId: string) => Promise.all(turnsOf(threadId).map(({ over }) => over));

function keyFor(threadId: string): Uint8Array {
  const key = readKey(threadId);
  if (!key) throw new LockedSendError('Unlock this thread first.');
  return key;
}

/** What is sealed with the key of a former lock could be read nowhere. */
async function sealingKeyFor(client: ConvexReactClient, threadId: string): Promise<Uint8Array> {
  const key = keyFor(threadId);
  if (connectionOf(client) !== 'there' && !(await opensLock(client, threadId, key))) throw new LockedSendError(OTHER_LOCK);
  return key;
}

function modelFor(wanted: string, policy: Parameters<typeof chooseLockedModel>[1]): string {
  const { model, refusal } = chooseLockedModel(wanted, policy);
  if (model === undefined) throw new LockedSendError(refusal);
  return model;
}

async function readOpenedRows(client: ConvexReactClient, threadId: string, key: Uint8Array) {
  const rows = cachedRows(client, threadId) ?? (await client.query(threadApi.messages.listForThread, { threadId }));
  return openRows(rows as readonly ServerRow[], key);
}

/** What the model gets to read: the words of people and of the assistant, never as somebody else's. */
const toWire = (rows: readonly ServerRow[]): WireMessage[] =>
  rows
    .filter(({ status, content }) => status !== 'error' && content.trim() !== '' && content !== UNREADABLE)
    .map(({ role, content }) => ({ role: role === 'user' ? 'user' : 'assistant', content }));

function titleFromPrompt(prompt: string): string {
  const words = prompt.replace(/\s+/g, ' ').trim();
  if (words.length <= MOST_TITLE) return words;
  return `${beginningOf(words, MOST_TITLE - 1).trimEnd()}…`;
}

function say(title: string, error: unknown): void {
  tellFailure(title, error instanceof LockedSendError ? error.message : error);
}

/** Comes true once the backend has emptied the reply. Its place is taken at once, so that a stop finds it. */
async function writeAgain(
  client: ConvexReactClient,
  threadId: string,
  { reply: { id: assistantId, ...row }, read }: { reply: ServerRow; read: Read },
  model: string,
  earlier: readonly ServerRow[],
  key: Uint8Array,
): Promise<void> {
  const thinking = row.thinking === true;
  const isOwn = underWay.has(assistantId);
  if (underWay.has(assistantId)) stopLockedReply(client, threadId, assistantId);
  if (cachedRows(client, threadId)?.some(isLiveRow)) stopLockedReply(client, threadId);
  // Two writings of one reply would get into each other's way.
  const formerStored = allStored(threadId);

  const empty = async (turn: UnderWay) => {
    const kept = unstored.get(assistantId);
    unstored.delete(assistantId);
    clearLockedTurn(assistantId);
    renewReply(assistantId);
    try {
      await client.mutation(
        lockedApi.resetLockedTurn,
        // What this phone was writing has been stored since.
        { threadId, assistantId, read: isOwn ? replyAsRead(client, threadId, assistantId) : read },
        {
          optimisticUpdate: (store) =>
            changeRow(store, threadId, assistantId, ({ sealed: _, ...before }) => ({
              ...before,
              content: '',
              status: thinking ? 'thinking' : 'streaming',
              phases: [],
            })),
        },
      );
    } catch (error) {
      // The words of a reply that couldn't be stored are nowhere else.
      if (kept && !turn.dropped) {
        unstored.set(assistantId, kept);
        showLockedTurn(assistantId, kept.finished.text);
      }
      throw error;
    }
  };
  const reply = { threadId, assistantId };
  await new Promise<void>((resolve, reject) => {
    startTurn(reply, async (turn) => {
      try {
        // Without a connection that takes hours, and then nobody wants this any more.
        await inTime(formerStored);
        if (turn.aborter.signal.aborted) return resolve();
        await empty(turn);
      } catch (error) {
        return turn.dropped ? resolve() : reject(error);
      }
      resolve();
      await writeAndStore(client, reply, key, { model, thinking, messages: toWire(earlier) }, turn);
    });
  });
}
