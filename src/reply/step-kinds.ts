import type { Phase } from '@/message/phases';
import { kindOf } from '@/message/steps/known-kinds';

/** Whether a phase is a step in a run of work; any other stands as a card. `isPastEdit`: what it edited was edited again. */
export function isStep(phase: Phase, isPastEdit = false): boolean {
  const { isStep: rule = true } = kindOf(phase);
  return typeof rule === 'function' ? rule(phase, isPastEdit) : rule;
}

/** Whether steps are summed up in one row. Thoughts alone are not. */
export const stacks = (phases: readonly Phase[]) => phases.length > 1 && phases.some((phase) => kindOf(phase).stacks);

/** Whether a phase is work, which an answer comes after. */
export function isWork(phase: Phase): boolean {
  const { isAnswer = false } = kindOf(phase);
  return !(typeof isAnswer === 'function' ? isAnswer(phase) : isAnswer);
}
