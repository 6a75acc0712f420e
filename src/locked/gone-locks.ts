import { forgetOnSignOut } from '@/foundation/forget-user';
import { createStore, useStorePart } from '@/foundation/store';

/**
 * Threads whose lock was found to be gone while their messages still seemed sealed: another phone has taken it off, and
 * what can't be read stays so.
 */
const goneLocks = createStore<ReadonlySet<string>>(new Set());
forgetOnSignOut('locks that are gone', () => goneLocks.set(new Set()));

export const noteLockGone = (threadId: string) => goneLocks.set((gone) => new Set(gone).add(threadId));

/** The thread is locked anew. */
export const noteLocked = (threadId: string) =>
  goneLocks.set((gone) => (gone.has(threadId) ? new Set([...gone].filter((id) => id !== threadId)) : gone));

export const isLockGone = (threadId: string) => goneLocks.get().has(threadId);

export const useIsLockGone = (threadId: string | null) =>
  useStorePart(goneLocks, (gone) => threadId !== null && gone.has(threadId));
