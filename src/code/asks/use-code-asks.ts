import { useMemo } from 'react';

import { useLiveQuery } from '@/foundation/backend/live-query';

import { codeTasksApi } from '../sessions/code-tasks-api';
import { readAsks, type CodeAsk } from './code-ask';

/** What is given until the backend has told. */
export const NOT_KNOWN: readonly CodeAsk[] = [];

/** What the code sessions of a thread ask, in the backend's order. */
export function useCodeAsks(threadId: string | null): readonly CodeAsk[] {
  const rows = useLiveQuery(codeTasksApi.asks, threadId === null ? null : { threadId });
  return useMemo(() => (rows === undefined ? NOT_KNOWN : readAsks(rows)), [rows]);
}
