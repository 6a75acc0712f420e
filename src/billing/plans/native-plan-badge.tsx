import { RNHostView } from '@/kit/host';
import { accessibilityHidden, frame } from '@/kit/modifiers';
import { VStack } from '@/kit/stacks';

import { useReadyBilling } from '../use-billing';
import { badgeWidthOf, PlanBadge } from './plan-badge';
import { currentPlanIdOf, type PlanId } from './plan-ids';

/** The badge of a plan within a row of a form; nothing for a plan without one. */
export function NativePlanBadge({ planId, height = 14 }: { planId: string | null; height?: number }) {
  const width = badgeWidthOf(planId, height);
  if (width === 0) return null;
  return (
    <VStack modifiers={[frame({ width, height }), accessibilityHidden()]}>
      <RNHostView matchContents>
        <PlanBadge planId={planId} height={height} decorative />
      </RNHostView>
    </VStack>
  );
}

/** The person's plan; null while it isn't known. */
export function useCurrentPlanId(): PlanId | null {
  const billing = useReadyBilling();
  return billing && currentPlanIdOf(billing);
}
