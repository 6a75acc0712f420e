import type { ConvexReactClient } from 'convex/react';

import { isRefusal } from '@/auth/is-refusal';
import { sessionToken } from '@/auth/session-token';
import { api } from '@/foundation/backend/api';
import { inTime } from '@/foundation/backend/in-time';
import { untilDone } from '@/foundation/backend/line';
import { threadApi } from '@/foundation/backend/thread-api';
import { compact } from '@/foundation/readers';
import { tellFailure } from '@/foundation/tell-failure';
import { lockedApi } from '@/locked/locked-api';
import {
  clearLockedTurn,
  isLockedTurnRunning,
  NO_SERVER,
  NOT_WRITTEN,
  runLockedTurn,
  stopLockedTurn,
  type WireMessage,
} from '@/locked/locked-turns';
import { seal, sealText } from '@/locked/sealed-text';
import { isThreadOpen } from '@/locked/thread-keys';
import { dropTurns, underWay, unstored, type Finished, type UnderWay } from '@/locked/turns-under-way';
import { isLiveRow } from '@/message/message';
import type { ServerRow } from '@/message/server-row';
import { randomBytes } from '@/platform/random-bytes';

import { cachedRows } from './cached-rows';
import { changeRow } from './optimistic-rows';
import { plainMutation } from './plain-calls';
import { shownTextOf } from './shown-text';
import { endLeftWriting, noteWriting, noteWritten, unlessWritten } from './writing-notes';

/** Has the replies of locked threads written, and stores them in sealed form. */

const SESSION_ENDED = 'Your session ended. Sign in again.';
const CUT_OFF = 'This reply did not complete.';
const LONGEST_MS = 15 * 60_000;
/** A reply that is written anew is as old as it was, so it gets this long from when it is seen. */
const ANEW_MS = 3 * 60_000;

/** Its message is a sentence for the person. */
export class LockedSendError extends Error {}

interface Reply {
  threadId: string;
  assistantId: string;
}

interface Asked {
  model: string;
  thinking: boolean;
  messages: readonly WireMessage[];
}

/** Has the reply written and stores it. Goes on by itself. */
export function drive(client: ConvexReactClient, reply: Reply, key: Uint8Array, asked: Asked): void {
  startTurn(reply, (turn) => writeAndStore(client, reply, key, asked, turn));
}

export async function writeAndStore(client: ConvexReactClient, reply: Reply, key: Uint8Array, asked: Asked, turn: UnderWay) {
  const endWatch = endsElsewhere(client, reply, turn);
  const finished = await write(reply, turn, asked).finally(endWatch);
  if (turn.dropped) clearLockedTurn(reply.assistantId);
  else await store(client, reply, finished, key, turn);
}

/**
 * Another device can only mark the reply as stopped: its words are here. With words that is a former writing of the reply, which
 * that device has just ended. A whole one answers what the thread says by now, and stays. Gives what ends the watch.
 */
function endsElsewhere(client: ConvexReactClient, { threadId, assistantId }: Reply, turn: UnderWay): () => void {
  const look = () => {
    const row = cachedRows(client, threadId)?.find(({ id }) => id === assistantId);
    if (row?.status === 'stopped' && row.content === '') stopTurn(assistantId, turn);
    if (row?.status !== 'complete') return;
    dropTurns([turn]);
    stopLockedTurn(assistantId);
  };
  // What began this writing may have been answered late.
  look();
  return client.watchQuery(threadApi.messages.listForThread, { threadId }).onUpdate(look);
}

/** The reply keeps what the person has read. */
export function stopTurn(assistantId: string, turn: UnderWay): void {
  turn.stopped ??= { shown: shownTextOf(assistantId) };
  turn.aborter.abort();
  if (isLockedTurnRunning(assistantId)) stopLockedTurn(assistantId);
}

export function startTurn({ threadId, assistantId }: Reply, work: (turn: UnderWay) => Promise<void>): void {
  const former = underWay.get(assistantId);
  const turn: UnderWay = { threadId, aborter: new AbortController(), over: Promise.resolve(), former };
  underWay.set(assistantId, turn);
  noteWriting(threadId, assistantId);
  turn.over = work(turn).finally(() => {
    if (underWay.get(assistantId) !== turn) return;
    underWay.delete(assistantId);
    if (!unstored.has(assistantId)) noteWritten(assistantId);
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
export async function store(
  client: ConvexReactClient,
  reply: Reply,
  finished: Finished,
  key: Uint8Array,
  turn: UnderWay,
): Promise<void> {
  const { threadId, assistantId } = reply;
  const storing = untilDone(client, {
    async look() {
      const rows = (await client.query(threadApi.messages.listForThread, { threadId })) as readonly ServerRow[];
      return turn.dropped || rows.find(({ id }) => id === assistantId)?.sealed ? true : undefined;
    },
    call: async () => (await finish(client, reply, finished, key), true),
  });
  try {
    await storing;
  } catch (error) {
    if (!turn.dropped && !isGone(error)) {
      console.warn("Couldn't store a locked thread's reply.", error);
      unstored.set(assistantId, { finished, key });
      if (turn.stopped) return;
      tellFailure("Couldn't save this reply", 'Try it again.');
      return;
    }
  }
  unstored.delete(assistantId);
  clearLockedTurn(assistantId);
}

/**
 * Another phone may have taken the lock off meanwhile. Then the reply ends without a word: that there is no lock is only what
 * the backend says.
 */
async function endUnlocked(client: ConvexReactClient, { threadId, assistantId }: Reply, error: unknown) {
  if (await client.query(lockedApi.lockFor, { threadId })) throw error;
  const ended = { threadId, messageId: assistantId, content: '', status: 'stopped' };
  await plainMutation(client, threadId, api.messages.updateAssistantMessage, ended);
}

/** Replies that a former run of the app was writing read as cut off, on every device, and can be tried again. */
export const endLeftReplies = (client: ConvexReactClient, owner: string): void =>
  endLeftWriting(owner, (threadId, assistantId) => cutOff(client, { threadId, assistantId }));

/**
 * The same for a reply that another device has left behind and may never come back to. Nothing tells whether it still
 * writes, so it gets more time than any reply takes; what it stores later still counts. Gives what ends the wait.
 */
export function endAbandonedReply(client: ConvexReactClient, reply: Reply, createdAt: number): () => void {
  const wait = Math.max(createdAt + LONGEST_MS - Date.now(), ANEW_MS);
  const timer = setTimeout(() => void unlessWritten(reply.assistantId, () => cutOff(client, reply)), wait);
  return () => clearTimeout(timer);
}

async function cutOff(client: ConvexReactClient, reply: Reply): Promise<void> {
  const finished: Finished = { text: '', status: 'error', errorMessage: CUT_OFF };
  try {
    await untilDone(client, {
      isLeft: true,
      // Another device may have stored it, or had it written anew.
      async look() {
        const rows = (await client.query(threadApi.messages.listForThread, { threadId: reply.threadId })) as readonly ServerRow[];
        return rows.some((row) => row.id === reply.assistantId && isLiveRow(row)) ? undefined : null;
      },
      call: () => finish(client, reply, finished).catch((error: unknown) => endUnlocked(client, reply, error)),
    });
  } catch (error) {
    if (!isGone(error)) throw error;
  }
}

const isGone = (error: unknown) => /not found/i.test(String(error));

export function finish(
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
