import type { Billing } from '@/billing/billing-record';
import { formatUsd } from '@/billing/money';
import { onPaidPlan } from '@/billing/plans/standing';
import { useBilling } from '@/billing/use-billing';
import { accessibilityLabel, font, frame, monospacedDigit, padding, progressViewStyle } from '@/kit/modifiers';
import { PLANS_ROUTE } from '@/kit/pages/routes';
import { SettingsPage } from '@/kit/pages/settings-page';
import { ProgressView } from '@/kit/progress-view';
import { NavRow } from '@/kit/rows/nav-row';
import { Unavailable } from '@/kit/rows/plain-rows';
import { SectionFooter, SectionHeader } from '@/kit/rows/section-notes';
import { Section } from '@/kit/section';
import { VStack } from '@/kit/stacks';
import { Text } from '@/kit/text';

import { ActivitySection } from './activity-section';
import { PlanNotice } from './plan-notices';
import { TopUpSection } from './top-up-section';

export default function ExtraUsagePage() {
  const billing = useBilling();
  return (
    <SettingsPage title="Extra usage">
      {billing.status === 'ready' ? <ExtraUsage billing={billing} /> : <PlanNotice status={billing.status} />}
    </SettingsPage>
  );
}

function ExtraUsage({ billing }: { billing: Billing }) {
  if (billing.usage?.unlimited) {
    return (
      <Unavailable
        title="Your plan has no usage limit"
        symbol="infinity"
        description="There's no extra usage to add."
      />
    );
  }
  if (!onPaidPlan(billing)) {
    const isLeft = billing.extraUsage.balance > 0;
    return (
      <>
        {isLeft && <BalanceSection {...billing.extraUsage} />}
        <Section
          footer={<SectionFooter>{isLeft ? 'It never expires, and can be used with a paid plan.' : 'Extra usage requires a paid plan.'}</SectionFooter>}
        >
          <NavRow value={PLANS_ROUTE} title="See plans" />
        </Section>
      </>
    );
  }
  return (
    <>
      <BalanceSection {...billing.extraUsage} />
      <TopUpSection billing={billing} />
      <ActivitySection />
    </>
  );
}

const BALANCE = [font({ textStyle: 'title', weight: 'semibold' }), monospacedDigit()];

function BalanceSection({ balance, included, used }: Billing['extraUsage']) {
  const spent = included > 0 ? `${formatUsd(used)} spent of ${formatUsd(included)} added.` : 'Nothing added yet.';
  return (
    <Section header={<SectionHeader>Balance</SectionHeader>} footer={<SectionFooter>{spent}</SectionFooter>}>
      <VStack alignment="leading" spacing={10} modifiers={[frame({ maxWidth: Infinity, alignment: 'leading' }), padding({ vertical: 6 })]}>
        <Text modifiers={BALANCE}>{formatUsd(balance)}</Text>
        {included > 0 && (
          <ProgressView
            value={balance / included}
            modifiers={[progressViewStyle('linear'), accessibilityLabel('Extra usage left')]}
          />
        )}
      </VStack>
    </Section>
  );
}
