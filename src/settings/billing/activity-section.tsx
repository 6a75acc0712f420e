import { useState } from 'react';

import { formatUsd, formatUsdFine, sumUsd } from '@/billing/money';
import { rowsOf, useRecentUsage } from '@/billing/usage/recent-usage';
import { formatRowDate } from '@/billing/usage/usage-formats';
import { counted } from '@/foundation/counted';
import { LoadingRow, StaticRow } from '@/kit/rows/plain-rows';
import { SectionFooter, SectionHeader } from '@/kit/rows/section-notes';
import { Section } from '@/kit/section';

import { LedgerRow } from '../usage/ledger-row';
import { useUsageModels } from '../usage/use-usage-models';

/** The recent requests that were paid from extra usage. */
export function ActivitySection() {
  const ledger = useRecentUsage();
  const nameOf = useUsageModels();
  const [now] = useState(Date.now);
  const paid = rowsOf(ledger).filter(({ extraUsageCost }) => extraUsageCost > 0);
  const spent = formatUsd(sumUsd(paid.map(({ extraUsageCost }) => extraUsageCost)));
  return (
    <Section
      header={<SectionHeader>Activity</SectionHeader>}
      footer={
        ledger.status === 'failed' ? (
          <SectionFooter error="Couldn't load your activity." />
        ) : (
          paid.length > 0 && <SectionFooter>{`${spent} across ${counted(paid.length, 'recent request')}.`}</SectionFooter>
        )
      }
    >
      {ledger.status === 'loading' && <LoadingRow />}
      {ledger.status === 'ready' && paid.length === 0 && <StaticRow>No extra usage spent yet.</StaticRow>}
      {paid.map(({ id, model, createdAt, extraUsageCost }) => (
        <LedgerRow
          key={id}
          id={id}
          model={nameOf(model)}
          date={formatRowDate(createdAt, now)}
          cost={formatUsdFine(extraUsageCost)}
        />
      ))}
    </Section>
  );
}
