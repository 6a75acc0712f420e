import { useConvex, useConvexAuth, useQueries } from 'convex/react';
import { useMemo, useState } from 'react';

import { describeConvexError } from '@/foundation/backend/errors';
import { useLiveQuery } from '@/foundation/backend/live-query';

import { toSession, type FollowedSession } from './code-session';
import { codeTasksApi } from './code-tasks-api';

const followed = (answer: unknown): FollowedSession =>
  answer === undefined ? undefined : answer instanceof Error ? null : toSession(answer);

export function useCodeSession(taskId: string | undefined): FollowedSession {
  const answer = useLiveQuery(codeTasksApi.get, taskId === undefined ? null : { taskId });
  return useMemo(() => followed(answer), [answer]);
}

/** Several sessions by their ids, in the order of these. */
export function useCodeSessions(taskIds: readonly string[]): ReadonlyMap<string, FollowedSession> {
  const { isAuthenticated } = useConvexAuth();
  const key = taskIds.join(',');
  const ids = useMemo(() => (key ? key.split(',') : []), [key]);
  const queries = useMemo(
    () =>
      Object.fromEntries(
        isAuthenticated ? ids.map((taskId) => [taskId, { query: codeTasksApi.get, args: { taskId } }]) : [],
      ),
    [ids, isAuthenticated],
  );
  const answers = useQueries(queries);
  // A session that hasn't changed stays the same object, so that its row isn't drawn anew.
  const [read] = useState(() => new WeakMap<object, FollowedSession>());
  return useMemo(() => {
    const sessionOf = (answer: unknown) => {
      if (typeof answer !== 'object' || answer === null) return followed(answer);
      if (!read.has(answer)) read.set(answer, followed(answer));
      return read.get(answer);
    };
    return new Map(ids.map((id) => [id, sessionOf(answers[id])]));
  }, [ids, answers, read]);
}

/** A failure comes with a sentence for the person. */
export type Outcome = { ok: true } | { ok: false; message: string };

export function useCodeSessionAnswers(taskId: string) {
  const client = useConvex();
  return useMemo(
    () => ({
      start: (): Promise<Outcome> =>
        client.mutation(codeTasksApi.start, { taskId }).then(
          () => ({ ok: true }),
          (error: unknown) => ({ ok: false, message: describeConvexError(error) }),
        ),
    }),
    [client, taskId],
  );
}
