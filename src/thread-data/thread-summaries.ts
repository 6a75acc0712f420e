import { useAuth } from '@clerk/expo';
import { useState } from 'react';

import { api } from '@/foundation/backend/api';
import { useLiveQuery, useWished } from '@/foundation/backend/live-query';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { useKept } from '@/foundation/kept-values';

import { checkThreads, KEPT_THREADS, type KeptThread } from './kept-threads';

/** A conversation in the signed-in person's list. */
export interface ThreadSummary extends KeptThread {
  titleStatus?: 'generating' | 'ready';
  pinnedAt?: number | null;
  model?: string;
  shareId?: string | null;
  /** The title in sealed form. */
  lockedTitle?: string;
  folderId?: string | null;
  branchedFromThreadId?: string;
  unseen?: boolean;
  /** The backend doesn't know it yet: its first message is on its way, or has come back. */
  waits?: 'sending' | 'back';
  /** Its code sessions that wait for the person. */
  code?: { count: number; state: string };
}

const SHOWN_FIELDS = [
  'title',
  'titleStatus',
  'createdAt',
  'updatedAt',
  'pinnedAt',
  'model',
  'shareId',
  'locked',
  'lockedTitle',
  'folderId',
  'branchedFromThreadId',
  'unseen',
  'waits',
] as const satisfies (keyof ThreadSummary)[];

const isUnchanged = (one: ThreadSummary, other: ThreadSummary) =>
  SHOWN_FIELDS.every((field) => one[field] === other[field]) &&
  one.code?.count === other.code?.count &&
  one.code?.state === other.code?.state;

/** The next list with every summary that did not change taken from the previous one. */
export function reconcileThreads(previous: readonly ThreadSummary[] | undefined, next: readonly ThreadSummary[]) {
  const byId = new Map(previous?.map((thread) => [thread.id, thread]));
  return next.map((thread) => {
    const former = byId.get(thread.id);
    return former && isUnchanged(former, thread) ? former : thread;
  });
}

export function useStableThreads(list: readonly ThreadSummary[] | undefined): readonly ThreadSummary[] | undefined {
  const [stable] = useState(createReconciler);
  return stable(list);
}

function createReconciler() {
  let given: readonly ThreadSummary[] | undefined;
  let result: readonly ThreadSummary[] | undefined;
  return (list: readonly ThreadSummary[] | undefined) => {
    if (list === given) return result;
    given = list;
    const next = list && reconcileThreads(result, list);
    const isOther = next?.length !== result?.length || next?.some((thread, index) => thread !== result?.[index]);
    if (isOther) result = next;
    return result;
  };
}

/** Many follow the list, and all of them are given the same one: it is compared once. */
const listed = createReconciler();
forgetOnSignOut('the thread list', () => void listed(undefined));

/** The signed-in person's conversations; until the backend has answered, the last ones that this phone knows. */
export function useThreadList(): { threads: readonly ThreadSummary[] | undefined; isLive: boolean; error: Error | undefined } {
  const { userId } = useAuth();
  const answer = useLiveQuery(api.threads.listForCurrentUser, {});
  const live: readonly ThreadSummary[] | undefined = Array.isArray(answer) ? answer : undefined;
  const known = useKept(KEPT_THREADS, userId ?? '', live, checkThreads);
  const threads = listed(useWished(api.threads.listForCurrentUser, known));
  return { threads, isLive: live !== undefined, error: answer instanceof Error ? answer : undefined };
}

export const useThreadSummaries = () => useThreadList().threads;
