import type { ConvexReactClient } from 'convex/react';

import { api } from '@/foundation/backend/api';
import { heldAnswer } from '@/foundation/backend/held-answer';
import { keptValue } from '@/foundation/kept-values';
import { record } from '@/foundation/readers';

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

/** Whether somebody has deleted a thread, as far as the phone knows. Temporary chats are in no list. */
export function isDeleted(client: Pick<ConvexReactClient, 'watchQuery'>, threadId: string): boolean {
  const live = checkThreads(heldAnswer(client, api.threads.listForCurrentUser, {}));
  return live !== undefined && !live.some(({ id }) => id === threadId);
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
