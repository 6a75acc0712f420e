import { useBilling } from '@/billing/use-billing';
import { SettingsPage } from '@/kit/pages/settings-page';
import { SectionHeader } from '@/kit/rows/section-notes';
import { Section } from '@/kit/section';

import { CurrentPlan } from './current-plan';
import { LimitsRows } from './limit-rows';
import { PlanActions } from './plan-actions';
import { PlanNotice } from './plan-notices';

export default function BillingPage() {
  const billing = useBilling();
  return (
    <SettingsPage title="Billing">
      {billing.status === 'ready' ? (
        <>
          <CurrentPlan billing={billing} />
          <Section header={<SectionHeader>Usage</SectionHeader>}>
            <LimitsRows billing={billing} />
          </Section>
          <PlanActions billing={billing} />
        </>
      ) : (
        <PlanNotice status={billing.status} />
      )}
    </SettingsPage>
  );
}
