/*
 * Describes a search through past messages; `read` drops no step, since both of its fields may be
 * missing.
 */
import IconHistory from '@tabler/icons-react-native/IconHistory';

import { counted } from '@/foundation/counted';
import { number, text } from '@/foundation/readers';

import { stepKind, type Raw } from './step-kind';

/** A search in the person's own threads. */
export const history = stepKind({
  read: (raw: Raw) => ({ query: text(raw.query), matches: number(raw.matches) }),
  glyph: { sf: 'clock.arrow.circlepath', fallback: IconHistory },
  doing: 'Searching your threads',
  // Zero matches and an unknown number read the same, so an empty search is not told as "Found 0".
  done: ({ matches }) => (matches ? `Found ${counted(matches, 'past message')}` : 'Searched your threads'),
  all: () => 'Searched your threads',
  stacks: true,
  runs: true,
  isLight: true,
});
