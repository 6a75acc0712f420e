/*
 * Turns an alignment word into the matching pair of styles, one for a column's children and one
 * for its text, or into undefined for an unlisted word.
 */
import type { TextStyle, ViewStyle } from 'react-native';

import { byWord } from '@/foundation/by-word';

interface Alignment {
  /** Where the children of a column stand. */
  items: ViewStyle['alignItems'];
  text: TextStyle['textAlign'];
}

const ALIGNMENTS = byWord<Alignment>([
  ['left start', { items: 'flex-start', text: 'left' }],
  ['center', { items: 'center', text: 'center' }],
  ['right end', { items: 'flex-end', text: 'right' }],
]);

export const alignmentOf = (word: string | undefined): Alignment | undefined => ALIGNMENTS.get(word ?? '');
