/*
 * Picks what to show about the pace of usage: a note for unlimited plans, a loading or failed
 * state, or the chart with its verdict. The pace is built only once the ledger is ready.
 */
import { useMemo } from 'react';

import type { PlanAllowance } from '@/billing/plans/standing';
import { buildPace } from '@/billing/usage/pace';
import type { Ledger } from '@/billing/usage/recent-usage';
import type { UsageRow } from '@/billing/usage/usage-row';
import { LoadingRow, StaticRow } from '@/kit/rows/plain-rows';
import { SectionFooter, SectionHeader } from '@/kit/rows/section-notes';
import { Section } from '@/kit/section';

import { PaceChart } from './pace-chart';

interface PaceSectionProps {
  ledger: Ledger;
  allowance: PlanAllowance;
  now: number;
}

const HEADER = <SectionHeader>Pace</SectionHeader>;

/** Tells whether the allowance lasts until its reset. */
export function PaceSection({ ledger, allowance, now }: PaceSectionProps) {
  // Comes before the look at the ledger, so an unlimited plan gets its answer even while usage
  // loads or has failed to.
  if (allowance.kind === 'usage' && allowance.unlimited) {
    return (
      <Section header={HEADER}>
        <StaticRow>Your plan has no usage limit.</StaticRow>
      </Section>
    );
  }
  if (ledger.status === 'ready') return <KnownPace rows={ledger.rows} allowance={allowance} now={now} />;
  return (
    <Section
      header={HEADER}
      footer={ledger.status === 'failed' && <SectionFooter error="Couldn't load your usage." />}
    >
      {ledger.status === 'loading' && <LoadingRow />}
    </Section>
  );
}

function KnownPace({ rows, allowance, now }: Omit<PaceSectionProps, 'ledger'> & { rows: readonly UsageRow[] }) {
  const pace = useMemo(() => buildPace(rows, allowance, now), [allowance, now, rows]);
  // Both must be missing: with nothing used but a projection at hand, the chart is still drawn.
  // The verdict stands below in either case.
  const isEmpty = pace.used <= 0 && !pace.projection;
  return (
    <Section header={HEADER} footer={<SectionFooter>{pace.verdict}</SectionFooter>}>
      {isEmpty ? (
        <StaticRow>{`No ${pace.countsMessages ? 'messages used' : 'usage'} this period yet.`}</StaticRow>
      ) : (
        <PaceChart pace={pace} now={now} />
      )}
    </Section>
  );
}
