import { inWords } from '@/message/steps/step-kind';
import { kindOf } from '@/message/steps/known-kinds';

import type { Step } from './step';

/** What a step is doing while it is under way, or what it did. `told`: shorter, as a coding tool tells its steps. */
export function phaseLabel(step: Step, told = false): string {
  const kind = kindOf(step);
  return (told && kind.told?.(step)) || inWords(kind, step);
}
