import type { Billing } from '@/billing/billing-record';
import { boostReaches, formatBoost } from '@/billing/boost';
import { formatUsd } from '@/billing/money';
import { NativePlanBadge } from '@/billing/plans/native-plan-badge';
import { currentPlanIdOf } from '@/billing/plans/plan-ids';
import { onPaidPlan, planNameOf, planStanding, type PlanAllowance } from '@/billing/plans/standing';
import { useLiveBoost } from '@/billing/use-live-boost';
import { LabeledContent } from '@/kit/labeled-content';
import { lineLimit } from '@/kit/modifiers';
import { SectionFooter, SectionHeader } from '@/kit/rows/section-notes';
import { Section } from '@/kit/section';
import { HStack } from '@/kit/stacks';
import { Text } from '@/kit/text';

import { LimitsRows } from '../billing/limit-rows';
import { Figure } from './figure';

const STANDING_WORDS = { tolvi: null, active: null, trial: 'Trial', 'past-due': 'Past due', canceling: 'Canceling' };

/** The person's plan, and what it limits. */
export function UsagePool({ billing, allowance }: { billing: Billing; allowance: PlanAllowance }) {
  const boostLine = useBoostLine(billing.isPaid);
  const { balance, included } = billing.extraUsage;
  const isUnlimited = allowance.kind === 'usage' && allowance.unlimited;
  const plan = [planNameOf(billing), STANDING_WORDS[planStanding(billing)]].filter(Boolean).join(' · ');
  return (
    <>
      <Section>
        <LabeledContent label="Plan">
          <HStack spacing={8}>
            <NativePlanBadge planId={currentPlanIdOf(billing)} height={13} />
            <Text modifiers={[lineLimit(1)]}>{plan}</Text>
          </HStack>
        </LabeledContent>
        {onPaidPlan(billing) && included > 0 && !isUnlimited && (
          <Figure label="Extra usage balance" value={formatUsd(balance)} />
        )}
      </Section>
      <Section header={<SectionHeader>Limits</SectionHeader>} footer={boostLine && <SectionFooter>{boostLine}</SectionFooter>}>
        <LimitsRows billing={billing} />
      </Section>
    </>
  );
}

/** Such as "2× limits until Fri 5:00 PM." */
function useBoostLine(isPaid: boolean): string | null {
  const live = useLiveBoost();
  if (!live || !boostReaches(live.boost, isPaid)) return null;
  const { boost, until } = live;
  const line = `${[`${formatBoost(boost.boost)} limits`, until].filter(Boolean).join(' ')}.`;
  return boost.subtext ? `${line} ${boost.subtext}` : line;
}
