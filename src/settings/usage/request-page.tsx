/*
 * Shows a single request, looked up by id among the recent ones instead of being fetched by
 * itself. The page therefore depends on that list: it may still be loading, have failed, or no
 * longer hold the request. Once the row is found, its details are split into general figures and,
 * for anything but a computer's run, token counts.
 */
import { useConvex } from 'convex/react';
import { useState } from 'react';

import { allowanceOf, type PlanAllowance } from '@/billing/plans/standing';
import { useReadyBilling } from '@/billing/use-billing';
import { rowsOf, useRecentUsage } from '@/billing/usage/recent-usage';
import { formatRowDate, formatRunTime, formatTokens } from '@/billing/usage/usage-formats';
import { costKind, costLabel, type UsageRow } from '@/billing/usage/usage-row';
import { askAgain } from '@/foundation/backend/live-query';
import { SettingsPage } from '@/kit/pages/settings-page';
import { Unavailable } from '@/kit/rows/plain-rows';
import { SectionFooter, SectionHeader } from '@/kit/rows/section-notes';
import { Section } from '@/kit/section';

import { LoadingSection } from '../loading-section';
import { Figure } from './figure';
import { useUsageModels } from './use-usage-models';

/** What one request cost, as long as it is among the recent ones. */
export default function RequestPage({ param }: { param: string | null }) {
  const ledger = useRecentUsage();
  const billing = useReadyBilling();
  const client = useConvex();
  const row = rowsOf(ledger).find(({ id }) => id === param);
  // The row is looked at first, so a request that is found shows whatever the ledger's status.
  // Only then do loading, failure and absence matter.
  const content = () => {
    // The details don't wait for billing. Until it is ready, the cost is labelled without an
    // allowance.
    if (row) return <RequestDetails row={row} allowance={billing && allowanceOf(billing)} />;
    if (ledger.status === 'loading') return <LoadingSection />;
    // Only a failure offers a retry. When the list did load, asking again is not offered, and the
    // text says why the request is gone.
    const missing =
      ledger.status === 'failed'
        ? { title: "Couldn't load this request", onRetry: () => askAgain(client) }
        : { title: "This request isn't here", description: "It's no longer among your recent requests." };
    return <Unavailable {...missing} symbol="doc.text.magnifyingglass" />;
  };
  return <SettingsPage title="Request">{content()}</SettingsPage>;
}

function RequestDetails({ row, allowance }: { row: UsageRow; allowance: PlanAllowance | null }) {
  const nameOf = useUsageModels();
  // Date.now is passed uncalled, so React runs it once on mount and later drawings format the date
  // against the same moment.
  const [now] = useState(Date.now);
  const { createdAt, model, seconds, tokens } = row;
  // Compared with null so that a run of 0 seconds still counts as a run.
  const isRun = seconds !== null;
  // A count of 0 is shown as a number, and only a missing one becomes a dash. Without tokens, all
  // three rows show dashes and the footer explains them.
  const countOf = (count?: number) => (count === undefined ? '—' : formatTokens(count));
  return (
    <>
      <Section
        footer={
          isRun && (
            <SectionFooter>
              Your cloud computer is charged for the time it runs. It pauses when nothing is using it.
            </SectionFooter>
          )
        }
      >
        <Figure label="Date" value={formatRowDate(createdAt, now)} />
        <Figure label={isRun ? 'Computer' : 'Model'} value={nameOf(model)} />
        {isRun && <Figure label="Ran for" value={formatRunTime(seconds)} />}
        <Figure label="Type" value={costKind(row)} />
        <Figure label="Cost" value={costLabel(row, allowance)} />
      </Section>
      {!isRun && (
        <Section
          header={<SectionHeader>Tokens</SectionHeader>}
          footer={!tokens && <SectionFooter>{"Tokens weren't counted when this request was made."}</SectionFooter>}
        >
          <Figure label="Prompt" value={countOf(tokens?.input)} />
          <Figure label="Output" value={countOf(tokens?.output)} />
          <Figure label="Total" value={countOf(tokens?.total)} />
        </Section>
      )}
    </>
  );
}
