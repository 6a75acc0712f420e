import { useConvex } from 'convex/react';
import { useLayoutEffect } from 'react';

import { lockJudge } from '@/app-state/thread-lock';
import { useOpenThreads } from '@/locked/thread-keys';

import { keepsWords, lockOf } from './locks';
import { useThreadSummaries } from './thread-summaries';

/** Tells the floors below which threads are locked. */
export function useJudgeLocks(): void {
  const client = useConvex();
  const open = useOpenThreads();
  const threads = useThreadSummaries();
  useLayoutEffect(() => {
    lockJudge.set(() => (threadId: string) => {
      const lock = lockOf(client, threadId);
      return lock === 'plain' && !keepsWords(client, threadId) ? 'unknown' : lock;
    });
  }, [client, open, threads]);
}
