/*
 * Shows how usage divides among models, for a range and a measure that the person picks. The
 * ledger's rows and the chosen window become slices, which feed the donut, the total and the
 * legend alike. Whether the plan counts messages or cost decides the wording and whether shares
 * appear. All figures pass through one set of words, so the parts agree on their units.
 */
import { useMemo, useState } from 'react';

import { planPoolOf, type PlanAllowance } from '@/billing/plans/standing';
import { gapIn, mixSlices, mixWindows, shadeModels, type Measure } from '@/billing/usage/model-mix';
import { rowsOf, type Ledger } from '@/billing/usage/recent-usage';
import { formatMessageCount, formatPlanPct, formatTokensShort } from '@/billing/usage/usage-formats';
import { detent } from '@/foundation/haptics';
import { labelsHidden, pickerStyle, tag } from '@/kit/modifiers';
import { Picker } from '@/kit/picker';
import { LoadingRow, StaticRow } from '@/kit/rows/plain-rows';
import { SectionFooter, SectionHeader } from '@/kit/rows/section-notes';
import { Section } from '@/kit/section';
import { Text } from '@/kit/text';

import { Figure } from './figure';
import { LegendRow } from './legend-row';
import { MixDonut } from './mix-donut';
import { useUsageModels } from './use-usage-models';

interface ModelMixProps {
  ledger: Ledger;
  allowance: PlanAllowance | null;
  now: number;
}

export function ModelMix({ ledger, allowance, now }: ModelMixProps) {
  const [measure, setMeasure] = useState<Measure>('tokens');
  const [range, setRange] = useState('period');
  const nameOf = useUsageModels();
  const rows = rowsOf(ledger);
  // Without an allowance this is false, so the second measure is then called Cost.
  const countsMessages = allowance?.kind === 'messages';
  const costWord = countsMessages ? 'Messages' : 'Cost';

  const windows = useMemo(() => mixWindows(allowance, now), [allowance, now]);
  // The windows depend on the allowance, so the picked key may vanish from them. The first window
  // then stands in, while the state keeps the pick. With no windows at all, there are no slices.
  const window = windows.find(({ key }) => key === range) ?? windows[0];
  // Shades come from all rows rather than those of the window, so a model keeps its shade when the
  // range or the measure changes.
  const shades = useMemo(() => shadeModels(rows, countsMessages), [countsMessages, rows]);
  const slices = useMemo(
    () => (window ? mixSlices({ rows, window, measure, countsMessages, shades, nameOf }) : []),
    [countsMessages, measure, nameOf, rows, shades, window],
  );
  // Sums the same slices that the legend lists, so the total covers exactly what is shown.
  const total = slices.reduce((sum, { value }) => sum + value, 0);
  const words = wordsFor(measure, countsMessages, planPoolOf(allowance));
  const gap = window && gapIn(rows, window);

  return (
    <Section
      header={<SectionHeader>Usage by model</SectionHeader>}
      footer={
        ledger.status === 'failed' ? (
          <SectionFooter error="Couldn't load your usage." />
        ) : (
          gap && <SectionFooter>{gap}</SectionFooter>
        )
      }
    >
      <Picker label="Range" selection={window?.key} onSelectionChange={setRange} modifiers={[pickerStyle('menu')]}>
        {windows.map(({ key, label }) => (
          <Text key={key} modifiers={[tag(key)]}>
            {label}
          </Text>
        ))}
      </Picker>
      <Picker
        label="Measure"
        selection={measure}
        onSelectionChange={(next) => {
          detent();
          setMeasure(next);
        }}
        modifiers={[pickerStyle('segmented'), labelsHidden()]}
      >
        <Text modifiers={[tag('tokens')]}>Tokens</Text>
        <Text modifiers={[tag('cost')]}>{costWord}</Text>
      </Picker>
      {ledger.status === 'loading' && <LoadingRow />}
      {ledger.status === 'ready' && slices.length === 0 && <StaticRow>{words.nothing}</StaticRow>}
      {slices.length > 0 && (
        <>
          <MixDonut slices={slices} title={measure === 'tokens' ? 'Tokens' : costWord} value={words.brief(total)} />
          <Figure label="Total" value={words.total(total)} />
          {slices.map((slice) => (
            <LegendRow key={slice.key} slice={slice} value={words.figure(slice.value)} showsShare={!countsMessages} />
          ))}
        </>
      )}
    </Section>
  );
}

interface Words {
  nothing: string;
  total: (sum: number) => string;
  /** Beside a word that says what it counts. */
  brief: (sum: number) => string;
  /** Of one model; null where only shares can be told. */
  figure: (amount: number) => string | null;
}

/**
 * Tokens are tested first because they read the same on every plan. Only then does it matter
 * whether the plan counts messages or cost.
 */
function wordsFor(measure: Measure, countsMessages: boolean, pool: number): Words {
  if (measure === 'tokens') {
    return {
      nothing: 'No tokens in this range.',
      total: (sum) => `${formatTokensShort(sum)} tokens`,
      brief: formatTokensShort,
      figure: formatTokensShort,
    };
  }
  if (countsMessages) {
    return {
      nothing: 'No messages in this range.',
      total: formatMessageCount,
      brief: formatTokensShort,
      figure: formatMessageCount,
    };
  }
  // Gives an amount as a percentage of the plan's pool: 5 out of 20 becomes 25 before formatting.
  // The callers below check that the pool is above zero, which keeps the division from yielding
  // Infinity or NaN.
  const ofPlan = (amount: number) => formatPlanPct((amount / pool) * 100);
  return {
    nothing: 'Nothing spent in this range.',
    // Without a pool there is nothing to measure against, so the sum counts as the whole, 100%.
    total: (sum) => (pool > 0 ? `${ofPlan(sum)} of plan` : '100%'),
    brief: (sum) => (pool > 0 ? ofPlan(sum) : '100%'),
    // Null makes the legend leave out the amount and show the share alone.
    figure: (amount) => (pool > 0 ? ofPlan(amount) : null),
  };
}
