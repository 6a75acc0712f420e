/*
 * Describes the reading of web sources, where the recorded count, not the length of the item list,
 * feeds the labels.
 */
import IconFileTextFilled from '@tabler/icons-react-native/IconFileTextFilled';

import { counted } from '@/foundation/counted';
import { number } from '@/foundation/readers';

import { toSources } from '../readers/step-items';
import { stepKind, sum, type Raw } from './step-kind';

export const fetch = stepKind({
  // A missing count becomes 0, so that the sum in `all` stays a number.
  read: (raw: Raw) => ({ sources: number(raw.sources) ?? 0, items: toSources(raw.items) }),
  glyph: { sf: 'doc.text.fill', fallback: IconFileTextFilled },
  doing: 'Reading sources',
  done: ({ sources }) => `Read ${counted(sources, 'page')}`,
  all(steps) {
    const pages = sum(steps.map(({ sources }) => sources));
    // Counts of 3, 0 and 2 add up to 5 pages; a total of 0 gives words without a number.
    return pages > 0 ? `Read ${counted(pages, 'page')}` : 'Read some pages';
  },
  stacks: true,
  runs: true,
  isLight: true,
});
