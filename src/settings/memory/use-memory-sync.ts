import { useLiveQuery } from '@/foundation/backend/live-query';
import { number, record, text } from '@/foundation/readers';

import { memoryApi } from './memory-api';

export interface MemorySync {
  isRunning: boolean;
  /** The earliest time at which past chats can be read again. */
  nextAvailableAt: number | null;
  lastRun: { status?: string; processedThreads: number; totalThreads: number; finishedAt?: number } | null;
  /** The backend has said how it stands. */
  known: boolean;
}

/** How the reading of past chats into memory stands. */
export function useMemorySync(): MemorySync {
  const answer = useLiveQuery(memoryApi.syncStatus, {});
  const status = answer instanceof Error ? null : record(answer);
  const run = record(status?.lastRun);
  return {
    isRunning: status?.isRunning === true,
    nextAvailableAt: number(status?.nextAvailableAt) ?? null,
    lastRun: run && {
      status: text(run.status),
      processedThreads: number(run.processedThreads) ?? 0,
      totalThreads: number(run.totalThreads) ?? 0,
      finishedAt: number(run.finishedAt),
    },
    known: answer !== undefined,
  };
}

export const coolingDown = ({ nextAvailableAt }: MemorySync) => nextAvailableAt !== null && nextAvailableAt > Date.now();
