import { useConvex, useConvexAuth, type ConvexReactClient } from 'convex/react';
import { useMemo, useState } from 'react';

import { useLiveQueries, useLiveQuery } from '@/foundation/backend/live-query';
import { outcomeOf, type Outcome } from '@/foundation/backend/outcome';

import { planOf, toSession, type CodeSession, type FollowedSession } from './code-session';
import { codeTasksApi } from './code-tasks-api';

const followed = (answer: unknown): FollowedSession =>
  answer === undefined ? undefined : answer instanceof Error ? null : toSession(answer);

export function useCodeSession(taskId: string | undefined): FollowedSession {
  const answer = useLiveQuery(codeTasksApi.get, taskId === undefined ? null : { taskId });
  return useMemo(() => followed(answer), [answer]);
}

/** The backend's records of several sessions by their ids, as far as they have arrived. A failed one is an Error. */
export function useCodeTasks(taskIds: readonly string[]): Readonly<Record<string, unknown>> {
  const { isAuthenticated } = useConvexAuth();
  const wanted = isAuthenticated ? taskIds.join(',') : '';
  const queries = useMemo(() => {
    const ids = wanted ? wanted.split(',') : [];
    return Object.fromEntries(ids.map((taskId) => [taskId, { query: codeTasksApi.get, args: { taskId } }]));
  }, [wanted]);
  return useLiveQueries(queries);
}

/** Several sessions by their ids, in the order of these. */
export function useCodeSessions(taskIds: readonly string[]): ReadonlyMap<string, FollowedSession> {
  const key = taskIds.join(',');
  const answers = useCodeTasks(taskIds);
  // A session that hasn't changed stays the same object, so that its row isn't drawn anew.
  const [read] = useState(() => new WeakMap<object, FollowedSession>());
  return useMemo(() => {
    const sessionOf = (answer: unknown) => {
      if (typeof answer !== 'object' || answer === null) return followed(answer);
      if (!read.has(answer)) read.set(answer, followed(answer));
      return read.get(answer);
    };
    return new Map((key ? key.split(',') : []).map((id) => [id, sessionOf(answers[id])]));
  }, [key, answers, read]);
}

export function useCodeSessionAnswers(session: CodeSession) {
  const client = useConvex();
  return useMemo(() => ({ start: () => startSession(client, session) }), [client, session]);
}

export function startSession(client: ConvexReactClient, session: CodeSession): Promise<Outcome> {
  const taskId = session.id;
  const planNow = async () => {
    const now = toSession(await client.query(codeTasksApi.get, { taskId }));
    return now && planOf(now);
  };
  return outcomeOf(client.mutation(codeTasksApi.start, { taskId, read: { was: planOf(session), now: planNow } }));
}
