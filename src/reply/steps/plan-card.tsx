import { memo, useState } from 'react';

import { planLabel, planView } from '@/code/step-words/plan-view';
import { Collapsible } from '@/controls/collapsible';
import { ProgressRing } from '@/controls/progress-ring';
import { DisclosureChevron } from '@/controls/step/disclosure-chevron';
import { STEP_GLYPH } from '@/controls/step/step-glyph';
import { StepLabel } from '@/controls/step/step-label';
import { STEP_ROW_BLEED } from '@/controls/step/step-line';
import { StepRail } from '@/controls/step/step-rail';
import { useColors } from '@/foundation/theme/theme';
import type { Phase, PhaseOf } from '@/message/phases';

import { PlanStep } from './plan-step';
import { StepFrame } from './step-frame';

interface PlanCardProps {
  plan: PhaseOf<'plan'>;
  /** All phases of the reply. */
  phases: readonly Phase[];
  live: boolean;
  status?: string;
}

/** How far the reply has come with its plan. It opens to the steps of the plan. */
export const PlanCard = memo(function PlanCard({ plan, phases, live, status }: PlanCardProps) {
  const { hairline, foregroundSoft, foregroundMuted } = useColors();
  const [isOpen, setIsOpen] = useState(false);
  const view = planView(plan, { phases, live, status });
  const label = planLabel(view);
  return (
    <>
      <StepFrame label={label} expanded={isOpen} onPress={() => setIsOpen(!isOpen)}>
        <ProgressRing
          progress={view.total > 0 ? view.done / view.total : 0}
          size={STEP_GLYPH}
          stroke={2}
          track={hairline}
          color={isOpen ? foregroundSoft : foregroundMuted}
        />
        <StepLabel text={label} open={isOpen} />
        <DisclosureChevron open={isOpen} />
      </StepFrame>
      <Collapsible open={isOpen} bleed={STEP_ROW_BLEED}>
        <StepRail tight>
          {view.steps.map((step, index) => (
            <PlanStep key={index} step={step} />
          ))}
        </StepRail>
      </Collapsible>
    </>
  );
});
