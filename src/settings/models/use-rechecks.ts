import { useConvex } from 'convex/react';
import { useEffect, useRef } from 'react';

import { recheckSubscription } from './subscription-actions';
import type { SubscriptionRecord } from './subscription-record';

const RECHECK_AFTER_MS = 6 * 60 * 60 * 1000;

const isLongAgo = ({ state, checkedAt = 0 }: SubscriptionRecord) =>
  state === 'ready' && Date.now() - checkedAt > RECHECK_AFTER_MS;

/** Has subscriptions tried again whose last check is long ago, each once. */
export function useRechecks(records: readonly SubscriptionRecord[]) {
  const client = useConvex();
  // A check changes the record. With a clock that is wrong it would look old again, and be checked without end.
  const checked = useRef(new Set<string>());
  useEffect(() => {
    records.filter(isLongAgo).forEach(({ provider }) => {
      if (checked.current.has(provider)) return;
      checked.current.add(provider);
      recheckSubscription(client, provider);
    });
  }, [records, client]);
}
