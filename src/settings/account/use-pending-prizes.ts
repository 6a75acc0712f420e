import { useConvex } from 'convex/react';
import { useEffect, useRef } from 'react';

import { refreshBillingAnew } from '@/billing/billing-refresh';
import { useReadyBilling } from '@/billing/use-billing';
import { useLiveQuery } from '@/foundation/backend/live-query';

import { pendingPrizes, planForPrizes, prizesApi, readPrizes, type Prize } from './prizes';

/** The prizes that the person has won and not yet used. Undefined until the backend has told. */
export function usePendingPrizes(): readonly Prize[] | undefined {
  const client = useConvex();
  const billing = useReadyBilling();
  const answer = useLiveQuery(prizesApi.account, {});
  const held = readPrizes(answer);

  const active = held?.flatMap(({ id, status }) => (status === 'active' ? [id] : [])).join('|');
  const seen = useRef<string | undefined>(undefined);
  useEffect(() => {
    if (active === undefined) return;
    // A prize that has come into use changes what the plan gives.
    if (seen.current !== undefined && seen.current !== active) refreshBillingAnew(client).catch(() => {});
    seen.current = active;
  }, [active, client]);

  if (answer === undefined) return undefined;
  return held && billing ? pendingPrizes(held, planForPrizes(billing)) : [];
}
