/*
 * Describes a search for images, whose place in the reply depends on what it found: images to show
 * make a card, while a quiet or empty search becomes a step.
 */
import IconPhotoSearch from '@tabler/icons-react-native/IconPhotoSearch';

import { counted } from '@/foundation/counted';
import { text } from '@/foundation/readers';

import { toFoundImages } from '../readers/step-items';
import { marked } from '../readers/tolerant';
import { stepKind, sum, type Raw } from './step-kind';

export const imageSearch = stepKind({
  read: (raw: Raw) => ({ query: text(raw.query), results: toFoundImages(raw.results), quiet: marked(raw.quiet) }),
  glyph: { sf: 'photo.on.rectangle.angled', fallback: IconPhotoSearch },
  doing: 'Searching for images',
  done: ({ results }) => (results ? `Found ${counted(results.length, 'image')}` : 'Found no images'),
  all(steps) {
    // Missing results add nothing, so lists of 4 and 2 with a missing one between them sum to 6.
    const found = sum(steps.map(({ results }) => results?.length ?? 0));
    return found > 0 ? `Found ${counted(found, 'image')}` : 'Found no images';
  },
  // A search under way is not a step yet, because its results are still open.
  isStep: ({ pending, quiet, results }) => !pending && (quiet === true || !results?.length),
  isAnswer: true,
  // A search that is not quiet may have pictures to draw, so it does not count as light.
  isLight: ({ quiet }) => quiet === true,
  enters: { showsItself: true },
});
