import type { Lock } from '@/app-state/thread-lock';
import { useLiveQuery } from '@/foundation/backend/live-query';
import { threadApi } from '@/foundation/backend/thread-api';
import { useIsThreadOpen } from '@/locked/thread-keys';
import type { ServerRow } from '@/message/server-row';

import { judge } from './locks';
import { useThreadList } from './thread-summaries';

/** Whether a thread is locked, for what is drawn. Whoever shows rows of the thread, kept ones perhaps, hands them over. */
export function useLock(threadId: string | null, shown?: readonly ServerRow[]): Lock {
  const { threads } = useThreadList();
  const live: unknown = useLiveQuery(threadApi.messages.listForThread, shown || threadId === null ? null : { threadId });
  const rows = shown ?? (Array.isArray(live) ? (live as readonly ServerRow[]) : undefined);
  const isOpen = useIsThreadOpen(threadId);
  if (threadId === null) return 'plain';
  return judge({ listed: threads?.find(({ id }) => id === threadId)?.locked, rows, isOpen });
}
