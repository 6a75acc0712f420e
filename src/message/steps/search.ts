/*
 * Describes a web search, told in fixed words that mention neither the query nor the number of
 * sources.
 */
import IconWorld from '@tabler/icons-react-native/IconWorld';

import { number, text } from '@/foundation/readers';

import { toSources } from '../readers/step-items';
import { stepKind, type Raw } from './step-kind';

export const search = stepKind({
  // A missing count becomes 0, so `sources` is a number in every step.
  read: (raw: Raw) => ({ sources: number(raw.sources) ?? 0, items: toSources(raw.items), query: text(raw.query) }),
  glyph: { sf: 'globe', fallback: IconWorld },
  doing: 'Searching the web',
  done: 'Searched the web',
  all: () => 'Searched the web',
  stacks: true,
  runs: true,
  isLight: true,
});
