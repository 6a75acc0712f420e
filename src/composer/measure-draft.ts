import type { HostInstance } from 'react-native';

import type { FlightOrigin } from '@/flights/flights';
import { windowRectNow, type Rect } from '@/platform/view-rects';

import { FIELD_PAD_X } from './metrics';

type Drawn = Pick<HostInstance, 'getBoundingClientRect'> | null | undefined;

/** Where a message stands in the composer: its words, and its tiles if each of them can be found. */
export function measureDraft(field: Drawn, text: string, tiles: readonly Drawn[]): FlightOrigin | null {
  const words = field && text.trim() !== '' ? windowRectNow(field) : null;
  const rects = tiles.map((tile) => (tile ? windowRectNow(tile) : null)).filter((rect) => rect !== null);
  const found = rects.length === tiles.length ? rects : [];
  return words || found.length > 0 ? { text: words && withoutPadding(words), tiles: found } : null;
}

const withoutPadding = (rect: Rect): Rect => ({
  ...rect,
  x: rect.x + FIELD_PAD_X,
  width: Math.max(0, rect.width - 2 * FIELD_PAD_X),
});
