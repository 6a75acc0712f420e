/*
 * Reads the notices of a thread live and puts single ones away. Both hooks work on the same query
 * with the same arguments, so a dismissal can take a notice out of the list before the backend
 * answers. Convex undoes that change by itself when the mutation fails.
 */
import { useConvex } from 'convex/react';

import { describeConvexError } from '@/foundation/backend/errors';
import { useLiveQuery } from '@/foundation/backend/live-query';

import { codeTasksApi } from './code-tasks-api';

/** A code session of a thread that needs the person, or failed. */
export interface CodeNotice {
  id: string;
  state: string;
  title: string;
  project: string;
}

/**
 * One shared array keeps the result the same between renders while there are no notices.
 */
const NONE: readonly CodeNotice[] = [];

export function useCodeNotices(threadId: string | null): readonly CodeNotice[] {
  const answer = useLiveQuery(codeTasksApi.notices, threadId === null ? null : { threadId });
  return Array.isArray(answer) && answer.length > 0 ? (answer as CodeNotice[]) : NONE;
}

/** Puts a notice away. Gives null, or a sentence when that failed. */
export function useDismissCodeNotice(threadId: string | null) {
  const client = useConvex();
  return (taskId: string): Promise<string | null> =>
    client
      .mutation(
        codeTasksApi.dismissNotice,
        { taskId },
        {
          optimisticUpdate(store) {
            const notices = threadId === null ? undefined : store.getQuery(codeTasksApi.notices, { threadId });
            if (threadId === null || !Array.isArray(notices)) return;
            // `filter` makes a new array; what the query store holds must not be changed in place.
            store.setQuery(codeTasksApi.notices, { threadId }, notices.filter(({ id }) => id !== taskId));
          },
        },
      )
      .then(() => null, describeConvexError);
}
