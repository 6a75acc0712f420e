import type { ConvexReactClient } from 'convex/react';

import { isRefusal } from '@/auth/is-refusal';
import { sessionToken } from '@/auth/session-token';
import { api } from '@/foundation/backend/api';
import { describeConvexError } from '@/foundation/backend/errors';
import { inTime } from '@/foundation/backend/in-time';
import { threadApi } from '@/foundation/backend/thread-api';
import { fail } from '@/foundation/haptics';
import { compact } from '@/foundation/readers';
import { noteLockGone } from '@/locked/gone-locks';
import { lockedApi } from '@/locked/locked-api';
import { chooseLockedModel, readLockedModelPolicy, WANTED_MODEL } from '@/locked/locked-models';
import { openRows } from '@/locked/locked-rows';
import { lockedStreamOf, renewReply } from '@/locked/locked-streams';
import {
  clearLockedTurn,
  isLockedTurnRunning,
  NO_SERVER,
  NOT_WRITTEN,
  runLockedTurn,
  showLockedTurn,
  stopLockedTurn,
  type WireMessage,
} from '@/locked/locked-turns';
import { seal, sealText, UNREADABLE } from '@/locked/sealed-text';
import { isThreadOpen, readKey } from '@/locked/thread-keys';
import { dropTurns, underWay, unstored, type Finished, type UnderWay } from '@/locked/turns-under-way';
import { isLiveRow } from '@/message/message';
import type { ServerRow } from '@/message/server-row';
import { showAlert } from '@/platform/alert';
import { randomBytes } from '@/platform/random-bytes';

import { cachedRows } from './cached-rows';
import type { SentTurn } from './chat-book';
import { changeRow } from './optimistic-rows';
import { plainMutation } from './plain-calls';
import { shownTextOf } from './shown-text';

/**
 * The messages of locked threads. The phone itself has their replies written: it opens the thread's words, has a model
 * answer that keeps no data, and stores what comes in sealed form.
 */

export const NO_LOCKED_FILES = "A locked thread can't take files on the phone yet. Send the words on their own.";
const SESSION_ENDED = 'Your session ended. Sign in again.';
const CUT_OFF = 'This reply did not complete.';
const MOST_TITLE = 48;

/** Its message is a sentence for the person. */
class LockedSendError extends Error {}

interface Reply {
  threadId: string;
  assistantId: string;
}

/** Gives the turn, and what begins to write its reply. Null when nothing was sent; the person has been told why. */
export async function sendLockedMessage(
  client: ConvexReactClient,
  threadId: string,
  words: string,
  attachmentCount: number,
): Promise<{ turn: SentTurn; start: () => void } | null> {
  try {
    if (attachmentCount > 0) throw new LockedSendError(NO_LOCKED_FILES);
    const key = keyFor(threadId);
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
  try {
    const key = keyFor(threadId);
    const rows = await readOpenedRows(client, threadId, key);
    const place = rows.findIndex(({ id }) => id === replyId);
    const reply = rows[place];
    if (!reply) return false;
    const model = modelFor(reply.model ?? WANTED_MODEL, await readLockedModelPolicy(client));
    await writeAgain(client, threadId, reply, model, rows.slice(0, place), key);
    return true;
  } catch (error) {
    say("Couldn't try that reply again", error);
    return false;
  }
}

/** Changes a message of the person, and writes the reply to it anew. */
export async function editLockedMessage(
  client: ConvexReactClient,
  threadId: string,
  messageId: string,
  text: string,
): Promise<boolean> {
  try {
    const key = keyFor(threadId);
    const rows = await readOpenedRows(client, threadId, key);
    const place = rows.findIndex(({ id }) => id === messageId);
    const message = rows[place];
    if (!message) return false;
    const reply = rows.slice(place + 1).find(({ role }) => role === 'assistant');
    // Once the edit is stored, a refusal would be told as if it weren't.
    const model = reply && modelFor(reply.model ?? WANTED_MODEL, await readLockedModelPolicy(client));

    const content = sealText(key, text);
    await client.mutation(
      lockedApi.editLockedMessage,
      { threadId, messageId, content },
      {
        optimisticUpdate: (store) =>
          changeRow(store, threadId, messageId, (row) => ({ ...row, content, sealed: true })),
      },
    );
    if (!reply || !model) return true;
    await writeAgain(client, threadId, reply, model, [...rows.slice(0, place), { ...message, content: text }], key);
    return true;
  } catch (error) {
    say("Couldn't save your edit", error);
    return false;
  }
}

/** Stops a reply where the person has read to: the given one, or the one that is being written. */
export function stopLockedReply(client: ConvexReactClient, threadId: string, replyId?: string): void {
  const assistantId = replyId ?? cachedRows(client, threadId)?.findLast(isLiveRow)?.id;
  if (assistantId === undefined) return;
  const reply = { threadId, assistantId };

  const turn = underWay.get(assistantId);
  if (turn) {
    turn.stopped ??= { shown: shownTextOf(assistantId) };
    turn.aborter.abort();
    if (isLockedTurnRunning(assistantId)) stopLockedTurn(assistantId);
    return;
  }
  const kept = unstored.get(assistantId);
  if (kept) {
    startTurn(reply, (again) => store(client, reply, kept.finished, kept.key, again));
    return;
  }
  // Another phone writes it, or a run of this app that has ended.
  finish(client, reply, { text: '', status: 'stopped' }).catch((error: unknown) => say("Couldn't stop the reply", error));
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

function modelFor(wanted: string, policy: Parameters<typeof chooseLockedModel>[1]): string {
  const { model, refusal } = chooseLockedModel(wanted, policy);
  if (model === undefined) throw new LockedSendError(refusal);
  return model;
}

async function readOpenedRows(client: ConvexReactClient, threadId: string, key: Uint8Array) {
  const rows = cachedRows(client, threadId) ?? (await inTime(client.query(threadApi.messages.listForThread, { threadId })));
  return openRows(rows as readonly ServerRow[], key);
}

/** What the model gets to read. Neither errors nor unreadable messages are anybody's words. */
const toWire = (rows: readonly ServerRow[]): WireMessage[] =>
  rows
    .filter(({ status, content }) => status !== 'error' && content.trim() !== '' && content !== UNREADABLE)
    .map(({ role, content }) => ({ role, content }));

function titleFromPrompt(prompt: string): string {
  const words = prompt.replace(/\s+/g, ' ').trim();
  if (words.length <= MOST_TITLE) return words;
  // The cut may fall into the midst of a sign.
  const start = words.slice(0, MOST_TITLE - 1).replace(/[\uD800-\uDBFF]$/, '');
  return `${start.trimEnd()}…`;
}

function say(title: string, error: unknown): void {
  fail();
  showAlert(title, error instanceof LockedSendError ? error.message : describeConvexError(error));
}

/** Comes true once the backend has emptied the reply. Its place is taken at once, so that a stop finds it. */
async function writeAgain(
  client: ConvexReactClient,
  threadId: string,
  { id: assistantId, ...row }: ServerRow,
  model: string,
  earlier: readonly ServerRow[],
  key: Uint8Array,
): Promise<void> {
  const thinking = row.thinking === true;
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
        { threadId, assistantId },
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
        await formerStored;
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

interface Asked {
  model: string;
  thinking: boolean;
  messages: readonly WireMessage[];
}

/** Has the reply written and stores it. Goes on by itself. */
function drive(client: ConvexReactClient, reply: Reply, key: Uint8Array, asked: Asked): void {
  startTurn(reply, (turn) => writeAndStore(client, reply, key, asked, turn));
}

async function writeAndStore(client: ConvexReactClient, reply: Reply, key: Uint8Array, asked: Asked, turn: UnderWay) {
  const finished = await write(reply, turn, asked);
  if (turn.dropped) clearLockedTurn(reply.assistantId);
  else await store(client, reply, finished, key, turn);
}

function startTurn({ threadId, assistantId }: Reply, work: (turn: UnderWay) => Promise<void>): void {
  const former = underWay.get(assistantId);
  const turn: UnderWay = { threadId, aborter: new AbortController(), over: Promise.resolve(), former };
  underWay.set(assistantId, turn);
  turn.over = work(turn).finally(() => {
    if (underWay.get(assistantId) === turn) underWay.delete(assistantId);
  });
}

async function write({ threadId, assistantId }: Reply, turn: UnderWay, asked: Asked): Promise<Finished> {
  let run: Awaited<ReturnType<typeof runLockedTurn>>;
  try {
    const token = await readToken(turn.aborter.signal);
    if (turn.aborter.signal.aborted) return { text: '', status: 'stopped' };
    run = await runLockedTurn({ ...asked, threadId, assistantId, token });
  } catch (error) {
    if (turn.aborter.signal.aborted) return { text: '', status: 'stopped' };
    return { text: '', status: 'error', errorMessage: error instanceof LockedSendError ? error.message : NOT_WRITTEN };
  }

  const { outputTokens, durationMs, error, done } = run;
  const isStopped = run.stopped || turn.stopped !== undefined;
  const shown = turn.stopped?.shown;
  const text = shown !== undefined && run.text.startsWith(shown) ? shown : run.text;
  const about = compact({ outputTokens, durationMs });
  if (text.trim() === '' && !isStopped && (error !== undefined || !done)) {
    return { ...about, text: '', status: 'error', errorMessage: error ?? CUT_OFF };
  }
  const isWhole = done && !isStopped && error === undefined;
  return { ...about, text: text.trim() === '' ? '' : text, status: isWhole ? 'complete' : 'stopped' };
}

async function readToken(signal: AbortSignal): Promise<string> {
  const token = await inTime(sessionToken(), signal).catch((error: unknown) => {
    throw new LockedSendError(isRefusal(error) ? SESSION_ENDED : NO_SERVER);
  });
  if (token === null) throw new LockedSendError(SESSION_ENDED);
  return token;
}

/** Keeps a reply on screen that can't be stored: the person may be reading it. */
async function store(
  client: ConvexReactClient,
  reply: Reply,
  finished: Finished,
  key: Uint8Array,
  turn: UnderWay,
): Promise<void> {
  const { assistantId } = reply;
  try {
    await finish(client, reply, finished, key).catch((error: unknown) => storeUnlocked(client, reply, finished, error));
  } catch (error) {
    if (!turn.dropped && !/not found/i.test(String(error))) {
      console.warn("Couldn't store a locked thread's reply.", error);
      unstored.set(assistantId, { finished, key });
      if (turn.stopped) return;
      fail();
      showAlert("Couldn't save this reply", 'Try it again.');
      return;
    }
  }
  unstored.delete(assistantId);
  clearLockedTurn(assistantId);
}

/** Another phone may have taken the lock off meanwhile. Then the thread takes no sealed words any more. */
async function storeUnlocked(client: ConvexReactClient, { threadId, assistantId }: Reply, { text }: Finished, error: unknown) {
  if (await inTime(client.query(lockedApi.lockFor, { threadId }))) throw error;
  noteLockGone(threadId);
  await plainMutation(client, threadId, api.messages.updateAssistantMessage, {
    threadId,
    messageId: assistantId,
    content: text,
    status: 'stopped',
  });
}

function finish(
  client: ConvexReactClient,
  { threadId, assistantId }: Reply,
  { text, status, errorMessage, ...about }: Finished,
  key?: Uint8Array,
): Promise<unknown> {
  // The thread may have been shut meanwhile. Then its words may not be remembered.
  const content = !text || !key ? '' : isThreadOpen(threadId) ? sealText(key, text) : seal(key, text, randomBytes);
  return client.mutation(
    lockedApi.finishLockedTurn,
    compact({ threadId, assistantId, content, status, errorMessage, ...about }),
    {
      optimisticUpdate: (store) =>
        changeRow(store, threadId, assistantId, ({ sealed: _, ...row }) => ({
          ...row,
          content: status === 'error' ? (errorMessage ?? '') : content,
          ...(content !== '' && { sealed: true }),
          status,
        })),
    },
  );
}
