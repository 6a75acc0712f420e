import { createContext, useMemo } from 'react';

import { api } from '@/foundation/backend/api';
import { useLiveQuery } from '@/foundation/backend/live-query';
import { query } from '@/foundation/backend/reference';

const NONE: ReadonlySet<string> = new Set();

const waitingThreads = query('codeTasks:waitingThreads');

/** Given by the thread list to its rows: the threads whose code sessions wait for the person. */
export const CodeWaiting = createContext(NONE);

/** The threads in which a reply is being written. */
export function useRunningThreadIds(): ReadonlySet<string> {
  const answer = useLiveQuery(api.threads.runningThreadIds, {});
  return useIdSet(Array.isArray(answer) ? [...answer].sort() : []);
}

export function useCodeWaiting(): ReadonlySet<string> {
  const answer = useLiveQuery(waitingThreads, {});
  return useIdSet(Array.isArray(answer) ? answer : []);
}

/** The same set for as long as the ids stay the same. */
function useIdSet(ids: readonly string[]): ReadonlySet<string> {
  const joined = ids.join();
  return useMemo(() => (joined ? new Set(joined.split(',')) : NONE), [joined]);
}
