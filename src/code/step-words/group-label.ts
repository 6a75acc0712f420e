import { kindOf } from '@/message/steps/known-kinds';
import { lookSummary } from '@/message/steps/work';

import { phaseLabel } from './phase-label';
import { stepMark, type Step, type WorkStep } from './step';

/** Sums up the steps of a stack that share a mark. */
export function groupLabel(group: readonly Step[], told: boolean): string {
  const [first, ...others] = group;
  if (!first) return '';
  if (others.length === 0) return phaseLabel(first, told);
  if (stepMark(first) === 'look') return lookSummary(group as readonly WorkStep[]);
  return kindOf(first).all([first, ...others]);
}
