import type { Billing } from '@/billing/billing-record';
import { NativePlanBadge } from '@/billing/plans/native-plan-badge';
import { currentPlanIdOf } from '@/billing/plans/plan-ids';
import { nameOfId, planNameOf, planStanding } from '@/billing/plans/standing';
import { formatDay } from '@/foundation/time-words';
import { useColors } from '@/foundation/theme/theme';
import { font, foregroundStyle, lineLimit } from '@/kit/modifiers';
import { QUIET } from '@/kit/rows/bare-row';
import { SectionFooter, SectionHeader } from '@/kit/rows/section-notes';
import { Section } from '@/kit/section';
import { HStack, Spacer } from '@/kit/stacks';
import { Text } from '@/kit/text';

const STANDING_WORDS = { tolvi: null, active: 'Active', trial: 'Trial', 'past-due': 'Past due', canceling: 'Canceling' };

export function CurrentPlan({ billing }: { billing: Billing }) {
  const { danger } = useColors();
  const standing = planStanding(billing);
  const line = planLine(billing);
  const word = STANDING_WORDS[standing];
  return (
    <Section
      header={<SectionHeader>Current plan</SectionHeader>}
      footer={line && <SectionFooter>{line}</SectionFooter>}
    >
      <HStack>
        <Text modifiers={[font({ textStyle: 'body', weight: 'semibold' }), lineLimit(1)]}>{planNameOf(billing)}</Text>
        <NativePlanBadge planId={currentPlanIdOf(billing)} height={14} />
        <Spacer />
        {word && <Text modifiers={[standing === 'past-due' ? foregroundStyle(danger) : QUIET, lineLimit(1)]}>{word}</Text>}
      </HStack>
    </Section>
  );
}

/** What comes next for the plan. */
function planLine(billing: Billing): string | null {
  const { periodEnd, trialEndsAt } = billing.plan ?? {};
  const endDay = periodEnd ? formatDay(periodEnd) : null;
  const standing = planStanding(billing);
  if (standing === 'tolvi') return "You're on the Tolvi plan.";
  if (standing === 'past-due') return 'Your last payment failed. Update your payment method to keep your plan.';
  if (standing === 'trial' && trialEndsAt) return `Trial ends ${formatDay(trialEndsAt)}.`;
  const next = billing.products.find(({ isAddOn, status, id }) => !isAddOn && status === 'scheduled' && id !== billing.plan?.id);
  if (next && endDay) return `Changes to ${nameOfId(next.id)} ${endDay}.`;
  return endDay && `${standing === 'canceling' ? 'Ends' : 'Renews'} ${endDay}.`;
}
