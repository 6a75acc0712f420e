import type { Phase } from '@/message/phases';
import { STEP_KINDS } from '@/message/steps/kinds';
import type { StepKindRecord } from '@/message/steps/step-kind';

/** Whether a phase is a step in a run of work; any other stands as a card. `isPastEdit`: what it edited was edited again. */
export function isStep(phase: Phase, isPastEdit = false): boolean {
  const rule = (STEP_KINDS[phase.kind] as unknown as StepKindRecord<object, Phase>).isStep;
  return typeof rule === 'function' ? rule(phase, isPastEdit) : rule !== false;
}

/** Whether steps are summed up in one row. Thoughts alone are not. */
export const stacks = (phases: readonly Phase[]) => phases.length > 1 && phases.some(({ kind }) => STEP_KINDS[kind].stacks);
