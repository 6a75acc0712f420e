import { TOP_BAR_HEIGHT } from '@/app-state/shell-geometry';
import type { Rect } from '@/platform/view-rects';

import { speckIn } from '../menu/geometry';
import { RADIUS } from '../metrics';

/** The strip of the newest photos, in the window. */
export interface StripGeometry {
  /** What it grows from. */
  origin: Rect;
  strip: Rect;
  /** The side of a photo. */
  tile: number;
}

/** Between two photos. */
export const GAP = 3;
export const TILE_RADIUS = 6;
export const STRIP_RADIUS = RADIUS;

/** The half photo shows that more follow. */
const TILES = 3.5;
/** To the composer below, and to the top bar above. */
const MARGIN = 8;
/** How far above or below the strip a finger may lie. */
const GRACE = 28;

export const NO_STRIP: StripGeometry = {
  origin: { x: 0, y: 0, width: 0, height: 0 },
  strip: { x: 0, y: 0, width: 0, height: 0 },
  tile: 0,
};

/** `density` is how many pixels a point has: tiles take whole ones. */
export function layoutStrip(plus: Rect, capsule: Rect, safeTop: number, density: number): StripGeometry {
  const room = (capsule.width - GAP * Math.floor(TILES)) / TILES;
  const tile = Math.floor(room * density) / density;
  const y = Math.max(safeTop + TOP_BAR_HEIGHT + MARGIN, capsule.y - MARGIN - tile);
  return {
    origin: speckIn(plus),
    strip: { x: capsule.x, y, width: capsule.width, height: tile },
    tile,
  };
}

/** The place of the photo under a finger. The gap behind a photo belongs to it. */
export function photoAt(
  { strip, tile }: Pick<StripGeometry, 'strip' | 'tile'>,
  { x, y }: { x: number; y: number },
  scrolled: number,
  count: number,
): number | null {
  if (y < strip.y - GRACE || y > strip.y + strip.height + GRACE) return null;
  if (x < strip.x || x > strip.x + strip.width) return null;
  const index = Math.floor((x - strip.x + scrolled) / (tile + GAP));
  return index >= 0 && index < count ? index : null;
}
