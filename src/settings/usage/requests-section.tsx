import { useState } from 'react';

import type { PlanAllowance } from '@/billing/plans/standing';
import { rowsOf, type Ledger } from '@/billing/usage/recent-usage';
import { formatRowDate, formatRunTime, formatTokens } from '@/billing/usage/usage-formats';
import { costLabel, type UsageRow } from '@/billing/usage/usage-row';
import { Button } from '@/kit/button';
import { LoadingRow, StaticRow } from '@/kit/rows/plain-rows';
import { SectionFooter, SectionHeader } from '@/kit/rows/section-notes';
import { Section } from '@/kit/section';

import { LedgerRow } from './ledger-row';
import { useUsageModels } from './use-usage-models';

interface RequestsSectionProps {
  ledger: Ledger;
  allowance: PlanAllowance | null;
  now: number;
}

const SHOWN_AT_FIRST = 25;

export function RequestsSection({ ledger, allowance, now }: RequestsSectionProps) {
  const [isWhole, setIsWhole] = useState(false);
  const nameOf = useUsageModels();
  const rows = rowsOf(ledger);
  const shown = isWhole ? rows : rows.slice(0, SHOWN_AT_FIRST);
  return (
    <Section
      header={<SectionHeader>Requests</SectionHeader>}
      footer={ledger.status === 'failed' && <SectionFooter error="Couldn't load your requests." />}
    >
      {ledger.status === 'loading' && <LoadingRow />}
      {ledger.status === 'ready' && rows.length === 0 && <StaticRow>No requests yet.</StaticRow>}
      {shown.map((row) => (
        <LedgerRow
          key={row.id}
          id={row.id}
          model={nameOf(row.model)}
          date={formatRowDate(row.createdAt, now)}
          cost={costLabel(row, allowance)}
          detail={sizeOf(row)}
        />
      ))}
      {shown.length < rows.length && <Button label={`Show all ${rows.length}`} onPress={() => setIsWhole(true)} />}
    </Section>
  );
}

function sizeOf({ seconds, tokens }: UsageRow): string | undefined {
  if (seconds !== null) return formatRunTime(seconds);
  return tokens ? `${formatTokens(tokens.total)} tokens` : undefined;
}
