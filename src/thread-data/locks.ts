import type { ConvexReactClient } from 'convex/react';

import type { Lock } from '@/app-state/thread-lock';
import { signedInUserId } from '@/auth/signed-in-user';
import { api } from '@/foundation/backend/api';
import { heldAnswer } from '@/foundation/backend/held-answer';
import { threadApi } from '@/foundation/backend/thread-api';
import { hasSealedRows } from '@/locked/locked-rows';
import { isThreadOpen } from '@/locked/thread-keys';
import type { ServerRow } from '@/message/server-row';

import { cachedRows } from './cached-rows';
import { checkThreads, listedThread } from './kept-threads';

/** The words of such a thread leave the phone only sealed. */
export const hasLock = (lock: Lock): boolean => lock === 'shut' || lock === 'open';

interface Witnesses {
  /** What the thread list says, and whether that is the backend's answer or what the phone has kept of it. */
  listed: boolean | undefined;
  isLive: boolean;
  rows: readonly ServerRow[] | undefined;
  isOpen: boolean;
}

/** The live list decides. Until it has spoken, whoever says that there is a lock is believed. */
export function judge({ listed, isLive, rows, isOpen }: Witnesses): Lock {
  const isSettled = isLive && listed !== undefined;
  const has = (!isSettled && hasSealedRows(rows)) || (listed ?? (rows?.length ? false : undefined));
  if (has === undefined) return 'unknown';
  return !has ? 'plain' : isOpen ? 'open' : 'shut';
}

type Client = Pick<ConvexReactClient, 'watchQuery'>;

/** As things stand now. A chat without a thread is plain. */
export function lockOf(client: Client, threadId: string | null): Lock {
  if (threadId === null) return 'plain';
  const { listed, isLive } = listing(client, threadId);
  return judge({ listed, isLive, rows: cachedRows(client, threadId), isOpen: isThreadOpen(threadId) });
}

/** What the list says that the phone keeps. Nothing for a thread that isn't in it. */
export const keptAsLocked = (userId: string, threadId: string): boolean | undefined => listedThread(userId, threadId)?.locked;

function listing(client: Client, threadId: string) {
  const live = checkThreads(heldAnswer(client, api.threads.listForCurrentUser, {}))?.find(({ id }) => id === threadId);
  const userId = signedInUserId();
  const kept = live ?? (userId === undefined ? undefined : listedThread(userId, threadId));
  return { listed: kept?.locked, isLive: live !== undefined };
}

/** Asks the backend where the phone doesn't know, as when a notification has just opened the thread. */
export async function findOutLocked(client: ConvexReactClient, threadId: string): Promise<boolean> {
  const lock = lockOf(client, threadId);
  if (lock !== 'unknown') return hasLock(lock);
  const rows = await client.query(threadApi.messages.listForThread, { threadId });
  return Array.isArray(rows) && hasSealedRows(rows);
}

/** Whether the phone may keep words of a thread as they are. Temporary chats are in no list. */
export const keepsWords = (client: Client, threadId: string | null): boolean =>
  threadId === null || (listing(client, threadId).listed === false && lockOf(client, threadId) === 'plain');
