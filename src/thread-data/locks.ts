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
  /** What the thread list says. */
  listed: boolean | undefined;
  rows: readonly ServerRow[] | undefined;
  /** Its key is held here. */
  isOpen: boolean;
}

/**
 * A thread is locked against the backend, too, so that can't talk a lock away: taking one off unseals all rows at once. One
 * sealed row tells of a lock whatever the list says, and so does the key, as long as there is no row.
 */
export function judge({ listed, rows, isOpen }: Witnesses): Lock {
  const hasRows = rows !== undefined && rows.length > 0;
  const has = hasSealedRows(rows) || (isOpen && !hasRows) || (listed ?? (hasRows ? false : undefined));
  if (has === undefined) return 'unknown';
  return !has ? 'plain' : isOpen ? 'open' : 'shut';
}

type Client = Pick<ConvexReactClient, 'watchQuery'>;

/** As things stand now. A chat without a thread is plain. */
export function lockOf(client: Client, threadId: string | null): Lock {
  if (threadId === null) return 'plain';
  return judge({ listed: isListedLocked(client, threadId), rows: cachedRows(client, threadId), isOpen: isThreadOpen(threadId) });
}

/** What the list says that the phone keeps. Nothing for a thread that isn't in it. */
export const keptAsLocked = (userId: string, threadId: string): boolean | undefined => listedThread(userId, threadId)?.locked;

function isListedLocked(client: Client, threadId: string): boolean | undefined {
  const live = checkThreads(heldAnswer(client, api.threads.listForCurrentUser, {}))?.find(({ id }) => id === threadId);
  const userId = signedInUserId();
  return live ? live.locked : userId === undefined ? undefined : keptAsLocked(userId, threadId);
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
  threadId === null || (isListedLocked(client, threadId) === false && lockOf(client, threadId) === 'plain');
