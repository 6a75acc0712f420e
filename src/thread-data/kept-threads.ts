import type { ConvexReactClient } from 'convex/react';

import { signedInUserId } from '@/auth/signed-in-user';
import { api } from '@/foundation/backend/api';
import { heldAnswer } from '@/foundation/backend/held-answer';
import { threadApi } from '@/foundation/backend/thread-api';
import { keptValue } from '@/foundation/kept-values';
import { record } from '@/foundation/readers';
import { isLockGone } from '@/locked/gone-locks';
import { hasSealedRows } from '@/locked/locked-rows';

import { cachedRows } from './cached-rows';

/** Under these keys the phone keeps the last thread list and the last folders of the signed-in person. */
export const KEPT_THREADS = 'threads';
export const KEPT_FOLDERS = 'folders';

/** What the app relies on in a thread of the list; the backend gives more. */
export interface KeptThread {
  id: string;
  title: string;
  updatedAt: number;
  createdAt: number;
  locked: boolean;
}

export interface KeptFolder {
  id: string;
  name: string;
  order: number;
}

export const checkThreads = listOf<KeptThread>({
  id: 'string',
  title: 'string',
  updatedAt: 'number',
  createdAt: 'number',
  locked: 'boolean',
});

export const checkFolders = listOf<KeptFolder>({ id: 'string', name: 'string', order: 'number' });

export const keptThreads = (userId: string) => checkThreads(keptValue(KEPT_THREADS, userId));

export const listedThread = (userId: string, threadId: string) =>
  keptThreads(userId)?.find(({ id }) => id === threadId);

export function isListedLocked(threadId: string): boolean {
  const userId = signedInUserId();
  return userId !== undefined && listedThread(userId, threadId)?.locked === true;
}

/**
 * Whether a thread's words may leave the phone only in sealed form. Undefined when the phone has neither its messages nor
 * its place in the thread list.
 */
export function knownLocked(client: Pick<ConvexReactClient, 'watchQuery'>, threadId: string): boolean | undefined {
  const listed = listedLocked(client, threadId);
  if (listed === true) return true;
  const rows = cachedRows(client, threadId);
  if (hasSealedRows(rows)) return !isLockGone(threadId);
  return listed === false || (rows !== undefined && rows.length > 0) ? false : undefined;
}

/** Whether the phone may keep words of a thread as they are. Temporary chats are in no list. */
export const keepsWords = (client: Pick<ConvexReactClient, 'watchQuery'>, threadId: string | null): boolean =>
  threadId === null || (listedLocked(client, threadId) === false && knownLocked(client, threadId) === false);

/** Whether somebody has deleted a thread, as far as the phone knows. Temporary chats are in no list. */
export function isDeleted(client: Pick<ConvexReactClient, 'watchQuery'>, threadId: string): boolean {
  const live = checkThreads(heldAnswer(client, api.threads.listForCurrentUser, {}));
  return live !== undefined && !live.some(({ id }) => id === threadId);
}

/** As the thread list says, live if some screen follows it. */
function listedLocked(client: Pick<ConvexReactClient, 'watchQuery'>, threadId: string): boolean | undefined {
  const live = checkThreads(heldAnswer(client, api.threads.listForCurrentUser, {}))?.find(({ id }) => id === threadId);
  const userId = signedInUserId();
  return (live ?? (userId === undefined ? undefined : listedThread(userId, threadId)))?.locked;
}

export const isLockedThread = (client: Pick<ConvexReactClient, 'watchQuery'>, threadId: string | null): boolean =>
  threadId !== null && knownLocked(client, threadId) === true;

/** Asks the backend where the phone doesn't know, as when a notification has just opened the thread. */
export async function findOutLocked(client: ConvexReactClient, threadId: string): Promise<boolean> {
  const known = knownLocked(client, threadId);
  if (known !== undefined) return known;
  const rows = await client.query(threadApi.messages.listForThread, { threadId });
  return Array.isArray(rows) && hasSealedRows(rows);
}

/**
 * Makes the check of a list whose every element has fields of these types. Every look-up of a thread checks the whole
 * list, so one that has passed is not gone through again: lists are replaced, never changed.
 */
function listOf<T extends object>(types: Record<keyof T, 'string' | 'number' | 'boolean'>) {
  const fields = Object.entries<string>(types);
  const isElement = (each: unknown) => fields.every(([name, type]) => typeof record(each)?.[name] === type);
  const passed = new WeakSet<unknown[]>();
  return (value: unknown): T[] | undefined => {
    if (!Array.isArray(value) || !(passed.has(value) || value.every(isElement))) return undefined;
    passed.add(value);
    return value;
  };
}
