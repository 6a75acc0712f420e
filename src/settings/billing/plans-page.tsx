import { openScreen } from '@/app-state/screens';
import type { Billing } from '@/billing/billing-record';
import { onPaidPlan } from '@/billing/plans/standing';
import { usePlanShop } from '@/billing/shop/use-plan-shop';
import { useBilling } from '@/billing/use-billing';
import { SettingsPage } from '@/kit/pages/settings-page';
import { ActionRow } from '@/kit/rows/action-row';
import { SectionFooter } from '@/kit/rows/section-notes';
import { Section } from '@/kit/section';

import { PlanNotice } from './plan-notices';
import { PlanRow } from './plan-row';

export default function PlansPage() {
  const billing = useBilling();
  return (
    <SettingsPage title="Plans">
      {billing.status === 'ready' ? <PlanList billing={billing} /> : <PlanNotice status={billing.status} />}
    </SettingsPage>
  );
}

const SWITCHING = 'Every paid plan has every feature; higher plans have more usage. Switch or cancel anytime.';
const LEAVING = 'To go back to Tolvi, cancel your subscription.';

function PlanList({ billing }: { billing: Billing }) {
  const { offers, busyId, buy } = usePlanShop(billing);
  return (
    <>
      <Section footer={<SectionFooter>{onPaidPlan(billing) ? `${SWITCHING} ${LEAVING}` : SWITCHING}</SectionFooter>}>
        {offers.map((offer) => (
          <PlanRow key={offer.id} offer={offer} busyId={busyId} onBuy={buy} />
        ))}
      </Section>
      <Section>
        <ActionRow
          title="Compare plans"
          subtitle="Usage, limits and features side by side."
          off={busyId !== null}
          onPress={() => openScreen('pricing')}
        />
      </Section>
    </>
  );
}
