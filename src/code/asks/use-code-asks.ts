import { useMemo } from 'react';

import { useLiveQuery } from '@/foundation/backend/live-query';

import { codeTasksApi } from '../sessions/code-tasks-api';
import { readAsks, type CodeAsk } from './code-ask';

/** What the code sessions of a thread ask, in the backend's order. */
export function useCodeAsks(threadId: string | null): readonly CodeAsk[] {
  const rows = useLiveQuery(codeTasksApi.asks, threadId === null ? null : { threadId });
  return useMemo(() => readAsks(rows), [rows]);
}
