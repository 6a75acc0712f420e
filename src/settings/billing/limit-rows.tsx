import type { ReactNode } from 'react';

import { limitsOf, type Billing } from '@/billing/billing-record';
import { formatAllowanceLeft, formatResetsIn, resetLabel } from '@/billing/limit-words';
import { allowanceOf, type PlanAllowance } from '@/billing/plans/standing';
import { useResetNow } from '@/billing/use-reset-now';
import { clamp } from '@/foundation/clamp';
import { accessibilityLabel, font, lineLimit, monospacedDigit, padding, progressViewStyle } from '@/kit/modifiers';
import { ProgressView } from '@/kit/progress-view';
import { QUIET } from '@/kit/rows/bare-row';
import { StaticRow } from '@/kit/rows/plain-rows';
import { HStack, Spacer, VStack } from '@/kit/stacks';
import { Text } from '@/kit/text';

const ONE_LINE = lineLimit(1);
const MEDIUM = [font({ textStyle: 'body', weight: 'medium' }), monospacedDigit(), ONE_LINE];
const FIGURE = [QUIET, monospacedDigit(), ONE_LINE];
const SMALL_FIGURE = [font({ textStyle: 'subheadline' }), ...FIGURE];

/** What the person's plan limits, as rows for a section. */
export function LimitsRows({ billing }: { billing: Billing }) {
  const allowance = allowanceOf(billing);
  const isUnlimited = allowance.kind === 'usage' && allowance.unlimited;
  const limits = limitsOf(billing);
  const session = isUnlimited ? null : limits?.session;
  const weekly = isUnlimited ? null : limits?.weekly;
  return (
    <>
      {session && <LimitMeterRow title="This session" {...session} />}
      {weekly && <LimitMeterRow title="This week" {...weekly} />}
      {!session && !weekly && <AllowanceRow allowance={allowance} />}
      {limits?.uploads?.included ? <LimitCounterRow title="Uploads today" {...limits.uploads} /> : null}
      {limits?.images?.included ? <LimitCounterRow title="Pictures today" {...limits.images} /> : null}
    </>
  );
}

interface LimitRowProps {
  title: string;
  nextResetAt: number;
}

function LimitMeterRow({ title, usedPct, nextResetAt }: LimitRowProps & { usedPct: number }) {
  const percent = Math.round(clamp(usedPct, 0, 100));
  const words = `${percent}% used`;
  return (
    <VStack alignment="leading" spacing={8} modifiers={[padding({ vertical: 6 })]}>
      {lineOf(<Text modifiers={MEDIUM}>{title}</Text>, <Text modifiers={FIGURE}>{words}</Text>)}
      <ProgressView value={percent / 100} modifiers={[progressViewStyle('linear'), accessibilityLabel(`${title}: ${words}`)]} />
      <ResetLine nextResetAt={nextResetAt} />
    </VStack>
  );
}

function LimitCounterRow({ title, used, included, nextResetAt }: LimitRowProps & { used: number; included: number }) {
  const count = clamp(Math.floor(used), 0, included);
  return (
    <VStack alignment="leading" spacing={3} modifiers={[padding({ vertical: 2 })]}>
      {lineOf(<Text modifiers={[ONE_LINE]}>{title}</Text>, <Text modifiers={FIGURE}>{`${count} of ${included} used`}</Text>)}
      <ResetLine nextResetAt={nextResetAt} />
    </VStack>
  );
}

/** No component: the stack around it has to see that it is wide. */
const lineOf = (start: ReactNode, end: ReactNode) => (
  <HStack>
    {start}
    <Spacer />
    {end}
  </HStack>
);

function ResetLine({ nextResetAt }: Pick<LimitRowProps, 'nextResetAt'>) {
  const words = resetLabel(nextResetAt, useResetNow(nextResetAt));
  return words && <Text modifiers={SMALL_FIGURE}>{words}</Text>;
}

function AllowanceRow({ allowance }: { allowance: PlanAllowance }) {
  if (allowance.kind === 'usage' && allowance.unlimited) return <StaticRow>Your plan has no usage limit.</StaticRow>;
  const left = (
    <ProgressView
      value={allowance.remainingPct / 100}
      modifiers={[progressViewStyle('linear'), accessibilityLabel('Allowance left this period')]}
    />
  );
  return (
    <VStack alignment="leading" spacing={10} modifiers={[padding({ vertical: 6 })]}>
      {lineOf(
        <Text modifiers={MEDIUM}>{formatAllowanceLeft(allowance)}</Text>,
        <Text modifiers={SMALL_FIGURE}>{resetWords(allowance.nextResetAt)}</Text>,
      )}
      {left}
    </VStack>
  );
}

function resetWords(resetsAt: number | null): string {
  if (resetsAt === null) return 'This period';
  const span = formatResetsIn(resetsAt);
  return span === 'soon' ? 'Resets soon' : `Resets in ${span}`;
}
