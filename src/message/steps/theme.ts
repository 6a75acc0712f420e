/*
 * Reads a theme change from its raw record and words it as under way, done or failed, one alone or
 * several together.
 */
import IconPaletteFilled from '@tabler/icons-react-native/IconPaletteFilled';

import { text } from '@/foundation/readers';

import { themeLookOf } from '../readers/look';
import { outcome } from './outcome';
import { hasFailed, hasWorked, inWords, stepKind, type Outcome, type Raw } from './step-kind';

const words = {
  doing: 'Changing the theme',
  done: (step: Outcome) => (hasFailed(step) ? "Couldn't change the theme" : 'Changed the theme'),
};

export const theme = stepKind({
  read: (raw: Raw) => ({ summary: text(raw.summary), look: themeLookOf(raw.look), ...outcome(raw) }),
  glyph: { sf: 'paintpalette.fill', fallback: IconPaletteFilled },
  ...words,
  // One success is enough to tell of a change; the first step's words stand in only when none
  // worked.
  all: (steps) => inWords(words, steps.find(hasWorked) ?? steps[0]),
  stacks: true,
  runs: true,
  isLight: true,
});
