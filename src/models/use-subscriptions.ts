import { useMemo } from 'react';

import { usePaidPlan } from '@/billing/use-billing';
import { useLiveQuery } from '@/foundation/backend/live-query';
import { useStore } from '@/foundation/store';

import type { ModelEntry } from './catalog';
import { hiddenIn, hiddenSubscriptions, readSubscriptions, subscriptionsApi, toGroups } from './subscriptions';

/** The person's model subscriptions. A failure counts as an answer without any. */
export function useSubscriptions(enabled = true) {
  const answer = useLiveQuery(subscriptionsApi.list, enabled ? {} : null);
  return useMemo(() => ({ ...readSubscriptions(answer), loaded: answer !== undefined }), [answer]);
}

export function useHiddenSubscriptions(): ReadonlySet<string> {
  const ids = useStore(hiddenSubscriptions);
  return useMemo(() => hiddenIn(ids), [ids]);
}

/** The subscriptions that the pickers offer. The free plan has none. */
export function useSubscriptionGroups(catalog: readonly ModelEntry[], enabled = true) {
  const { list, loaded } = useSubscriptions(enabled);
  const hidden = useHiddenSubscriptions();
  const isFree = usePaidPlan() === false;
  const groups = useMemo(() => toGroups(isFree ? [] : list, hidden, catalog), [isFree, list, hidden, catalog]);
  return { groups, loaded };
}
