import type { OptimisticLocalStore } from 'convex/browser';

import { api } from '@/foundation/backend/api';

const { listForCurrentUser, runningThreadIds } = api.threads;

/** Shows in the thread list that a message goes into a thread, before the backend has it. */
export function noteSendInList(store: OptimisticLocalStore, { threadId, incognito }: Record<string, unknown>): void {
  if (typeof threadId !== 'string' || incognito) return;
  const threads = store.getQuery(listForCurrentUser, {});
  const next = Array.isArray(threads) ? bumped(threads, threadId, Date.now()) : null;
  if (next) store.setQuery(listForCurrentUser, {}, next);
  const running = store.getQuery(runningThreadIds, {});
  if (Array.isArray(running) && !running.includes(threadId)) {
    store.setQuery(runningThreadIds, {}, [...running, threadId]);
  }
}

/** The list with one of its threads used at a time, or null when it has no such thread. */
function bumped<T extends { id: string; updatedAt: number }>(
  threads: readonly T[],
  threadId: string,
  time: number,
): T[] | null {
  if (!threads.some(({ id }) => id === threadId)) return null;
  return threads.map((thread) =>
    thread.id === threadId ? { ...thread, updatedAt: Math.max(thread.updatedAt, time) } : thread,
  );
}
