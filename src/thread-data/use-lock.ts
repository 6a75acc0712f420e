import type { Lock } from '@/app-state/thread-lock';
import { useIsThreadOpen } from '@/locked/thread-keys';
import type { ServerRow } from '@/message/server-row';

import { judge } from './locks';
import { useThreadList } from './thread-summaries';

/** Whether a thread is locked, for what is drawn. Whoever follows the thread's rows hands them over. */
export function useLock(threadId: string | null, rows?: readonly ServerRow[]): Lock {
  const { threads, isLive } = useThreadList();
  const isOpen = useIsThreadOpen(threadId);
  if (threadId === null) return 'plain';
  return judge({ listed: threads?.find(({ id }) => id === threadId)?.locked, isLive, rows, isOpen });
}
