import { limitsOf, type Billing } from '@/billing/billing-record';
import { formatAllowanceLeft, formatResetsIn, resetLabel } from '@/billing/limit-words';
import { allowanceOf, type PlanAllowance } from '@/billing/plans/standing';
import { useMinute } from '@/billing/use-now';
import { useResetNow } from '@/billing/use-reset-now';
import { clamp } from '@/foundation/clamp';
import { LabeledContent } from '@/kit/labeled-content';
import { accessibilityLabel, font, frame, lineLimit, monospacedDigit, padding, progressViewStyle } from '@/kit/modifiers';
import { ProgressView } from '@/kit/progress-view';
import { QUIET } from '@/kit/rows/bare-row';
import { StaticRow } from '@/kit/rows/plain-rows';
import { VStack } from '@/kit/stacks';
import { Text } from '@/kit/text';

const WIDE = frame({ maxWidth: Infinity, alignment: 'leading' });
const MEDIUM = [font({ textStyle: 'body', weight: 'medium' }), monospacedDigit()];
const FIGURE = [QUIET, monospacedDigit(), lineLimit(1)];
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
    <VStack alignment="leading" spacing={8} modifiers={[WIDE, padding({ vertical: 6 })]}>
      <LabeledContent label={<Text modifiers={MEDIUM}>{title}</Text>}>
        <Text modifiers={FIGURE}>{words}</Text>
      </LabeledContent>
      <ProgressView value={percent / 100} modifiers={[progressViewStyle('linear'), accessibilityLabel(`${title}: ${words}`)]} />
      <ResetLine nextResetAt={nextResetAt} />
    </VStack>
  );
}

function LimitCounterRow({ title, used, included, nextResetAt }: LimitRowProps & { used: number; included: number }) {
  const count = clamp(Math.floor(used), 0, included);
  return (
    <VStack alignment="leading" spacing={3} modifiers={[WIDE, padding({ vertical: 2 })]}>
      <LabeledContent label={title}>
        <Text modifiers={FIGURE}>{`${count} of ${included} used`}</Text>
      </LabeledContent>
      <ResetLine nextResetAt={nextResetAt} />
    </VStack>
  );
}

function ResetLine({ nextResetAt }: Pick<LimitRowProps, 'nextResetAt'>) {
  const words = resetLabel(nextResetAt, useResetNow(nextResetAt));
  return words && <Text modifiers={SMALL_FIGURE}>{words}</Text>;
}

function AllowanceRow({ allowance }: { allowance: PlanAllowance }) {
  const now = useMinute();
  if (allowance.kind === 'usage' && allowance.unlimited) return <StaticRow>Your plan has no usage limit.</StaticRow>;
  return (
    <VStack alignment="leading" spacing={10} modifiers={[WIDE, padding({ vertical: 6 })]}>
      <LabeledContent label={<Text modifiers={MEDIUM}>{formatAllowanceLeft(allowance)}</Text>}>
        <Text modifiers={SMALL_FIGURE}>{resetWords(allowance.nextResetAt, now)}</Text>
      </LabeledContent>
      <ProgressView
        value={allowance.remainingPct / 100}
        modifiers={[progressViewStyle('linear'), accessibilityLabel('Allowance left this period')]}
      />
    </VStack>
  );
}

function resetWords(resetsAt: number | null, now: number): string {
  if (resetsAt === null) return 'This period';
  const span = formatResetsIn(resetsAt, now);
  return span === 'soon' ? 'Resets soon' : `Resets in ${span}`;
}
