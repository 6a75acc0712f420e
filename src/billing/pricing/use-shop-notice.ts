/*
 * Turns the billing status into a notice for the plans page, or null when there is nothing to say.
 * Only the "unavailable" state offers a retry, which refreshes the record through Convex.
 */
import { useConvex } from 'convex/react';

import { IN_A_MOMENT } from '@/foundation/backend/errors';
import { inTime } from '@/foundation/backend/in-time';
import { useLateWords } from '@/foundation/backend/use-late-words';
import { tellFailure } from '@/foundation/tell-failure';
import { useTask } from '@/foundation/use-task';
import { useSteadyCallback } from '@/platform/steady-callback';

import type { BillingState } from '../billing-record';
import { refreshBilling } from '../billing-refresh';
import type { Notice } from './shop-notice';

/** What keeps the plans from being sold. */
export function useShopNotice(billing: BillingState): Notice | null {
  const retry = useBillingRetry();
  const late = useLateWords(billing.status === 'loading');
  // Late words come first; while loading gives none, the page shows no notice.
  if (late) return { text: late };
  if (billing.status === 'unavailable')
    return { text: "Couldn't load your plan.", action: { label: 'Try again', onPress: retry } };
  // "disabled" has no action. Any other status ends in null.
  return billing.status === 'disabled' ? { text: "Billing isn't set up on this deployment." } : null;
}

/** Asks for the billing record once more, one press at a time. */
function useBillingRetry(): () => void {
  const client = useConvex();
  const { run } = useTask();
  // The catch covers both a failed refresh and a rejection from `inTime`. It tells the person and
  // ends the chain there, so the task doesn't see that failure as a rejection.
  return useSteadyCallback(
    () => void run(() => inTime(refreshBilling(client)).catch(() => tellFailure("Couldn't load your plan", IN_A_MOMENT))),
  );
}
