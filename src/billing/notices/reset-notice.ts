import type { OptimisticLocalStore } from 'convex/browser';
import { useConvex } from 'convex/react';

import { useLiveQuery } from '@/foundation/backend/live-query';
import { mutation, query } from '@/foundation/backend/reference';
import { record } from '@/foundation/readers';
import { useSteadyCallback } from '@/platform/steady-callback';

const pendingNoticeQuery = query('admin:getPendingResetNotice');
const acknowledgeNotice = mutation('admin:acknowledgeResetNotice');

/** Somebody at the service has given the person their usage back. */
interface ResetNotice {
  id: string;
  title: string;
  body: string;
}

export function useResetNotice(): ResetNotice | null {
  const answer = useLiveQuery(pendingNoticeQuery, {});
  const notice = answer instanceof Error ? null : record(answer);
  if (typeof notice?.message !== 'string') return null;
  return { id: `reset:${String(notice.createdAt)}`, title: 'Your usage was reset', body: notice.message };
}

/** Marks the notice as read. Until the backend has heard of it, the notice is gone here already. */
export function useAcknowledgeResetNotice(): () => void {
  const client = useConvex();
  return useSteadyCallback(() => {
    client.mutation(acknowledgeNotice, {}, { optimisticUpdate: withoutNotice }).catch(() => {});
  });
}

const withoutNotice = (store: OptimisticLocalStore) => store.setQuery(pendingNoticeQuery, {}, null);
