/*
 * Describes calculation steps, which may hold a single calculation, a list of them, or both.
 */
import IconMathFunction from '@tabler/icons-react-native/IconMathFunction';

import { counted } from '@/foundation/counted';
import { list } from '@/foundation/readers';

import { toCalcItem } from '../readers/step-items';
import { stepKind, type Raw } from './step-kind';

export const calc = stepKind({
  // The step's own fields sit beside the items; toCalcItem returns no items field, so the spread
  // can't overwrite the list.
  read: (raw: Raw) => ({ items: list(raw.items)?.map(toCalcItem), ...toCalcItem(raw) }),
  glyph: { sf: 'function', fallback: IconMathFunction },
  doing: 'Calculating',
  // An error outranks the label.
  done: ({ error, label }) => (error ? "Couldn't calculate" : label ? `Calculated ${label}` : 'Calculated'),
  all: (steps) => `Ran ${counted(steps.length, 'calculation')}`,
  stacks: true,
  runs: true,
  isLight: true,
});
