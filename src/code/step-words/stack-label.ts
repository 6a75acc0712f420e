import { sentenceOf } from '@/message/steps/sentence';
import { thoughtLabel } from '@/message/steps/thought';

import { groupLabel } from './group-label';
import { stepMark, type Step, type StepMark, type StepOf } from './step';

export const isThought = (step: Step): step is StepOf<'thought'> => step.kind === 'thought';

/** The kinds of work in a stack of steps, in the order in which they began. Thoughts are none. */
export const stackKinds = (steps: readonly Step[]): StepMark[] => [
  ...new Set(steps.filter((step) => !isThought(step)).map(stepMark)),
];

/** Sums up a stack of steps in one line, such as "Searched the web and read 5 pages". */
export function stackLabel(steps: readonly Step[], told = false): string {
  const parts = stackKinds(steps).map((mark) => groupLabel(steps.filter((step) => stepMark(step) === mark), told));
  const thoughts = steps.filter(isThought);
  const hasOneOther = steps.length === thoughts.length + 1;
  if (!told && thoughts.length > 0 && hasOneOther) parts.unshift(thoughtsLabel(thoughts));
  return sentenceOf(parts) || (told ? 'Thought' : 'Thought it over');
}

/** Takes several thoughts as one long one. */
export const thoughtsLabel = (thoughts: readonly StepOf<'thought'>[]) =>
  thoughtLabel(thoughts.reduce((sum, { durationMs }) => sum + durationMs, 0));
