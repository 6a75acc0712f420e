/*
 * Draws a plan as a pressable row with a ring, a label and a chevron, above a collapsible list of
 * its steps. Ring, label and list all read the one view built in the same render, so they cannot
 * disagree. The only state held here is whether the list is open.
 */
import { memo, useState } from 'react';

import { planLabel, planView } from '@/code/step-words/plan-view';
import { Collapsible } from '@/controls/collapsible';
import { DisclosureChevron } from '@/controls/step/disclosure-chevron';
import { STEP_GLYPH } from '@/controls/step/step-glyph';
import { StepLabel } from '@/controls/step/step-label';
import { STEP_ROW_BLEED } from '@/controls/step/step-line';
import { StepRail } from '@/controls/step/step-rail';
import type { Phase, PhaseOf } from '@/message/phases';

import { PlanRing } from './plan-ring';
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
  // Belongs to the mounted card, so a card that is mounted anew starts closed.
  const [isOpen, setIsOpen] = useState(false);
  // memo compares props by identity, so a new phases array is enough to build the view again, even
  // when the plan is the same.
  const view = planView(plan, { phases, live, status });
  const label = planLabel(view);
  return (
    <>
      <StepFrame label={label} expanded={isOpen} onPress={() => setIsOpen(!isOpen)}>
        <PlanRing view={view} size={STEP_GLYPH} ink={isOpen ? 'foregroundSoft' : 'foregroundMuted'} />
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
