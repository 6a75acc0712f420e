import { useConvex } from 'convex/react';

import type { BillingState } from '@/billing/billing-record';
import { refreshBilling } from '@/billing/billing-refresh';
import { inTime } from '@/foundation/backend/in-time';
import { tellFailure } from '@/foundation/tell-failure';
import { useTask } from '@/foundation/use-task';
import { Unavailable } from '@/kit/rows/plain-rows';

import { LoadingSection } from '../loading-section';

const NOT_LOADED = "Couldn't load your plan";

/** Stands in place of what a page tells about the person's plan, as long as that isn't known. */
export function PlanNotice({ status }: Pick<BillingState, 'status'>) {
  if (status === 'unavailable') return <PlanUnavailable />;
  return status === 'disabled' ? <BillingOff /> : <LoadingSection />;
}

function PlanUnavailable() {
  const client = useConvex();
  const { run } = useTask();
  const retry = () =>
    inTime(refreshBilling(client)).catch((failure) => tellFailure(NOT_LOADED, failure));
  return <Unavailable title={NOT_LOADED} symbol="exclamationmark.triangle" onRetry={() => void run(retry)} />;
}

const BillingOff = () => (
  <Unavailable
    title="Billing isn't available"
    symbol="creditcard"
    description="Billing isn't set up on this deployment."
  />
);
