import { useConvex } from 'convex/react';
import { useEffect } from 'react';

import { useDeploymentFeatures } from '@/foundation/backend/deployment-features';
import { useLiveQuery } from '@/foundation/backend/live-query';
import { useStore } from '@/foundation/store';

import { billingQuery, type Billing, type BillingState } from './billing-record';
import { refreshFailed, watchBilling } from './billing-refresh';

const LOADING: BillingState = { status: 'loading' };
const UNAVAILABLE: BillingState = { status: 'unavailable' };

/** The signed-in person's billing record, kept in step with the provider while it is shown. */
export function useBilling(): BillingState {
  const client = useConvex();
  const answer = useLiveQuery(billingQuery, {});
  const hasFailed = useStore(refreshFailed);
  const billing = answer instanceof Error ? null : ((answer ?? null) as Billing | null);

  const isUnknown = billing?.status === 'unknown';
  const isStale = isUnknown || (billing?.status === 'ready' && billing.syncedAt === 0);
  useEffect(() => (isStale ? watchBilling(client) : undefined), [client, isStale]);

  if (billing && !isUnknown) return billing;
  return answer instanceof Error || (isUnknown && hasFailed) ? UNAVAILABLE : LOADING;
}

export function useReadyBilling(): Billing | null {
  const billing = useBilling();
  return billing.status === 'ready' ? billing : null;
}

/** Whether the person pays for a plan, as everyone does where there is no billing. What costs money is locked on false alone. */
export function usePaidPlan(): boolean | 'unknown' {
  const features = useDeploymentFeatures();
  const billing = useBilling();
  if (!features.billing || billing.status === 'disabled') return true;
  return billing.status === 'ready' ? billing.isPaid : 'unknown';
}
