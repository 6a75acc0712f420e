/*
 * Describes a plan that the assistant lays out, which is a card and not a step; a record without
 * readable plan steps is dropped.
 */
import IconChecklist from '@tabler/icons-react-native/IconChecklist';

import { counted } from '@/foundation/counted';
import { number } from '@/foundation/readers';

import { toPlanSteps } from '../readers/step-items';
import { stepKind, type Raw } from './step-kind';

export const plan = stepKind({
  read(raw: Raw) {
    const steps = toPlanSteps(raw.steps);
    // With 4 steps, a recorded 7 becomes 4 and a missing value becomes 0. The cap is the length
    // itself, so `current` can lie one past the last index.
    return steps
      ? { steps, current: Math.min(number(raw.current) ?? 0, steps.length), endedAt: number(raw.endedAt) }
      : null;
  },
  glyph: { sf: 'checklist', fallback: IconChecklist },
  doing: 'Making a plan',
  done: ({ steps }) => `Made a plan of ${counted(steps.length, 'step')}`,
  all: () => 'Made a plan',
  isStep: false,
  isAnswer: true,
  enters: { makesRoom: true },
});
