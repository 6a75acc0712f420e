import { useMemo } from 'react';

import { allowanceOf } from '@/billing/plans/standing';
import { useBilling } from '@/billing/use-billing';
import { useMinute } from '@/billing/use-now';
import { rowsOf, useRecentUsage } from '@/billing/usage/recent-usage';
import { startOfDay } from '@/foundation/thread-dates';
import { SettingsPage } from '@/kit/pages/settings-page';

import { PlanNotice } from '../billing/plan-notices';
import { ModelMix } from './model-mix';
import { PaceSection } from './pace-section';
import { RequestsSection } from './requests-section';
import { UsagePool } from './usage-pool';

export default function UsagePage() {
  const billing = useBilling();
  const ledger = useRecentUsage();
  // A request that comes in while the page is open counts at once.
  const now = useMinute(rowsOf(ledger)[0]?.id);
  const ready = billing.status === 'ready' ? billing : null;
  const allowance = useMemo(() => ready && allowanceOf(ready), [ready]);
  if (billing.status === 'loading' || billing.status === 'unavailable') {
    return (
      <SettingsPage title="Usage">
        <PlanNotice status={billing.status} />
      </SettingsPage>
    );
  }
  return (
    <SettingsPage title="Usage">
      {ready && allowance && <UsagePool billing={ready} allowance={allowance} />}
      <ModelMix ledger={ledger} allowance={allowance} now={now} />
      {allowance && <PaceSection ledger={ledger} allowance={allowance} now={now} />}
      {/* Its dates change with the day alone. */}
      <RequestsSection ledger={ledger} allowance={allowance} now={startOfDay(now)} />
    </SettingsPage>
  );
}
