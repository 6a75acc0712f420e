import { useMemo } from 'react';

import { begunWords } from '@/app-state/begun-words';
import { useStore, useStorePart } from '@/foundation/store';
import { outbox } from '@/thread-data/outbox';
import { useStableThreads, type ThreadSummary } from '@/thread-data/thread-summaries';
import { asSummary, returnedChats, waitingChats } from '@/thread-data/waiting-chats';

const NONE: readonly ThreadSummary[] = [];

/** The chats that the backend doesn't know yet, for lists of threads. */
export function useWaitingChats(): readonly ThreadSummary[] {
  const unsent = useStore(outbox);
  const returned = useStorePart(begunWords, returnedChats);
  const chats = useMemo(() => waitingChats(unsent, returned).map(asSummary), [unsent, returned]);
  return useStableThreads(chats) ?? NONE;
}
