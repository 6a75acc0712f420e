import { useConvex } from 'convex/react';

import { placeNow } from '@/app-state/place';
import { openScreen } from '@/app-state/screens';
import type { Billing } from '@/billing/billing-record';
import { formatUsd } from '@/billing/money';
import { onPaidPlan, planNameOf } from '@/billing/plans/standing';
import { billingSignature } from '@/billing/shop/billing-signature';
import { sayFailure } from '@/billing/shop/dialogs';
import { forgetPlanProducts } from '@/billing/shop/plan-products';
import { billingReturnUrl, cancelProduct, isConnectionLost, portalUrl } from '@/billing/shop/provider';
import { visitProviderPage } from '@/billing/shop/provider-page';
import { usePlanChange } from '@/billing/shop/use-plan-change';
import { catchUp, changeSince } from '@/billing/shop/watch-change';
import { agreesTo } from '@/controls/agrees-to';
import { formatDay } from '@/foundation/time-words';
import { useColors } from '@/foundation/theme/theme';
import { useTask } from '@/foundation/use-task';
import { PLANS_ROUTE } from '@/kit/pages/routes';
import { ActionRow } from '@/kit/rows/action-row';
import { NavRow } from '@/kit/rows/nav-row';
import { Section } from '@/kit/section';
import { useSteadyCallback } from '@/platform/steady-callback';

const NO_PORTAL = "Couldn't open the billing portal";
const NOT_CANCELED = "Couldn't cancel the subscription";

const restWords = (balance: number) =>
  balance > 0 ? ` Your ${formatUsd(balance)} of extra usage stays yours, and rests until you have a paid plan again.` : '';

/** What the person can do about their plan. */
export function PlanActions({ billing }: { billing: Billing }) {
  const client = useConvex();
  const { foreground } = useColors();
  const { busy, doing, run } = useTask<'cancel' | 'portal'>();
  const { run: ask } = useTask();
  const { busy: changing, choose } = usePlanChange(billing);
  const isOff = busy || changing !== null;
  const { plan } = billing;
  /** One that has ended meanwhile would be bought anew. */
  const endingNow = useSteadyCallback(() => (typeof plan?.canceledAt === 'number' ? 'renew' : null));
  const endDay = plan?.periodEnd ? formatDay(plan.periodEnd) : null;
  const lastDay = endDay ?? 'the end of the current period';

  function start(action: 'cancel' | 'portal', failed: string, work: () => Promise<void>) {
    if (changing === null) void run(() => work().catch((failure) => sayFailure(failure, failed)), action);
  }

  const openPortal = () =>
    start('portal', NO_PORTAL, async () => {
      const isHere = placeNow();
      const url = await portalUrl(client, billingReturnUrl('billing'), NO_PORTAL);
      if (!isHere()) return;
      await visitProviderPage(client, { url, before: billingSignature(billing), controlsColor: foreground });
      forgetPlanProducts();
    });

  async function cancel({ id }: NonNullable<Billing['plan']>) {
    const before = billingSignature(billing);
    try {
      await cancelProduct(client, id, NOT_CANCELED);
    } catch (failure) {
      // It may have been done before the connection broke.
      if (!isConnectionLost(failure) || (await changeSince(client, before)) !== 'made') throw failure;
    }
    forgetPlanProducts();
    await catchUp(client);
  }

  async function askToCancel(current: NonNullable<Billing['plan']>) {
    const isSure = await agreesTo(
      'Cancel subscription',
      'Cancel your subscription?',
      `You'll keep access until ${lastDay}, then move to the Tolvi plan.${restWords(billing.extraUsage.balance)}`,
      { cancel: 'Keep plan' },
    );
    if (isSure) start('cancel', NOT_CANCELED, () => cancel(current));
  }

  return (
    <Section>
      {onPaidPlan(billing) ? (
        <NavRow value={PLANS_ROUTE} title="Change plan" />
      ) : (
        <NavRow
          value={PLANS_ROUTE}
          title="Upgrade your plan"
          subtitle="Get more models, larger uploads and higher limits."
        />
      )}
      <ActionRow
        title="Compare plans"
        subtitle="Usage, limits and features side by side."
        off={isOff}
        onPress={() => openScreen('pricing')}
      />
      <ActionRow
        external
        title="Manage billing"
        subtitle="Payment methods, invoices and receipts."
        busy={doing === 'portal'}
        off={isOff}
        onPress={openPortal}
      />
      {plan && plan.canceledAt === null && (
        <ActionRow
          destructive
          title="Cancel subscription"
          subtitle={`You'll keep access until ${lastDay}.`}
          busy={doing === 'cancel'}
          off={isOff}
          onPress={() => void ask(() => askToCancel(plan))}
        />
      )}
      {plan && plan.canceledAt !== null && (
        <ActionRow
          title="Resume subscription"
          subtitle={endDay ? `Your plan ends on ${endDay}.` : 'Your plan is set to end.'}
          busy={changing !== null}
          off={isOff}
          onPress={() => choose({ id: plan.id, name: planNameOf(billing) }, endingNow)}
        />
      )}
    </Section>
  );
}
