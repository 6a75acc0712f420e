import { hasPeek } from '@/files/peeks/peek';
import { clamp } from '@/foundation/clamp';
import { forgetOnSignOut } from '@/foundation/forget-user';

import type { LibraryItem } from './item';
import { isPictureFile } from './item-rules';

const PEEK_RATIO = 0.86;
const GLYPH_RATIO = 1.3;
const NARROWEST = 0.62;
const WIDEST = 1.6;
/** A card's two lines of text, in units of its width. */
const WORDS = 0.3;

const MOST_SHAPES = 4000;
const shapes = new Map<string, number>();

export const forgetShapes = () => shapes.clear();
forgetOnSignOut('shapes of pictures', forgetShapes);

/** A picture keeps the shape that its card had at first, also when its size comes later. */
export function heldShape(id: string, ratio: number): number {
  const held = shapes.get(id);
  if (held !== undefined) return held;
  if (shapes.size >= MOST_SHAPES) shapes.clear();
  shapes.set(id, ratio);
  return ratio;
}

/** Width by height of what a card shows. */
export function cardRatioOf(item: LibraryItem): number {
  if (!isPictureFile(item)) return hasPeek(item) ? PEEK_RATIO : GLYPH_RATIO;
  const { id, width, height } = item;
  return heldShape(id, width && height ? clamp(width / height, NARROWEST, WIDEST) : 1);
}

/** The height of a card in units of its width. */
export const cardHeightIn = (item: LibraryItem): number => 1 / cardRatioOf(item) + WORDS;
