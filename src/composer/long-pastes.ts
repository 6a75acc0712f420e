import { dropOldest } from '@/foundation/drop-oldest';

import type { Selection } from './draft';
import { findInsertion, type Insertion } from './insertions';

/** Longer pieces may be better off as a file. */
export const LONG_PASTE = 300;

const MOST_TAKEN_OUT = 8;

/**
 * Finds the long pieces that come into a text from elsewhere, as it changes. What was taken out of the text, by cutting or
 * by undoing, may come back as it is.
 */
export function createLongPastes() {
  const takenOut = new Set<string>();

  return (previous: string, next: string, selection: Selection | null): Insertion | null => {
    const growth = next.length - previous.length;
    const selected = selection ? Math.abs(selection.end - selection.start) : 0;
    if (Math.max(growth + selected, -growth) <= LONG_PASTE) return null;
    const insertion = findInsertion(previous, next, selection);
    const gone = insertion?.replaced ?? findInsertion(next, previous, null)?.text ?? '';
    if (gone.length > LONG_PASTE) {
      takenOut.add(gone);
      dropOldest(takenOut, MOST_TAKEN_OUT);
    }
    return insertion && insertion.text.length > LONG_PASTE && !takenOut.has(insertion.text) ? insertion : null;
  };
}
