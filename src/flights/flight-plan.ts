import { PixelRatio } from 'react-native';

import { clamp } from '@/foundation/clamp';
import type { Rect } from '@/platform/view-rects';

import type { FlightOrigin } from './flights';

/** A row and its surroundings as they stand before its flight. */
export interface FlightGeometry {
  /** The transcript's page in the window. */
  page: Rect;
  /** The row in the scroll content. */
  row: Rect;
  /** The words in the row. */
  words: Pick<Rect, 'x' | 'y'> | null;
  /** For each tile of the composer the row's own tile, in the row. */
  tiles: readonly (Rect | null)[];
  contentHeight: number;
}

interface TilePlan {
  /** How far the tile's centre is away at the start, beyond the row's own offset. */
  x: number;
  y: number;
  scale: number;
}

export interface FlightPlan {
  /** How far the row is away from its resting place at the start. */
  x: number;
  y: number;
  /** The same, on whole pixels. */
  heldX: number;
  heldY: number;
  tiles: readonly (TilePlan | null)[];
}

interface Point {
  x: number;
  y: number;
}

const LEAST_SCALE = 0.05;
const MOST_SCALE = 2;

const centreOf = ({ x, y, width, height }: Rect): Point => ({ x: x + width / 2, y: y + height / 2 });
const areaOf = ({ width, height }: Rect) => width * height;
const isDrawn = ({ width, height }: Rect) => width > 0 && height > 0;
const between = (from: Point, to: Point): Point => ({ x: to.x - from.x, y: to.y - from.y });

/**
 * Lays the row over the composer: its words' corner on that of the draft, or without words its first tile on the first
 * tile there. `from` is the scroll offset at the start. Null when there is nothing to lay on each other.
 */
export function planFlight(
  { text, tiles: origins }: FlightOrigin,
  { page, row, words, tiles, from }: FlightGeometry & { from: number },
): FlightPlan | null {
  const inWindow = ({ x, y }: Point): Point => ({ x: page.x + row.x + x, y: page.y + row.y + y - from });
  const [firstOrigin] = origins;
  const [firstTile] = tiles;

  let offset: Point;
  if (text && words) offset = between(inWindow(words), text);
  else if (firstOrigin && firstTile) offset = between(inWindow(centreOf(firstTile)), centreOf(firstOrigin));
  else return null;

  return {
    ...offset,
    heldX: PixelRatio.roundToNearestPixel(offset.x),
    heldY: PixelRatio.roundToNearestPixel(offset.y),
    tiles: tiles.map((tile, index) => {
      const origin = origins[index];
      if (!origin || !tile || !isDrawn(tile)) return null;
      const way = between(inWindow(centreOf(tile)), centreOf(origin));
      const scale = Math.sqrt(areaOf(origin) / areaOf(tile));
      return { ...between(offset, way), scale: clamp(scale, LEAST_SCALE, MOST_SCALE) };
    }),
  };
}

/** A row does not fly while the transcript has to glide over more than a screen. */
export const isFarFlight = (from: number, to: number, pageHeight: number) => Math.abs(to - from) > pageHeight;

/** "asked" until it is known whether the row flies, "grounded" once it rests. */
type FlightFate = 'asked' | 'flying' | 'grounded';

export function flightFate({ answered, planned, landed }: { answered: boolean; planned: boolean; landed: boolean }): FlightFate {
  if (!answered) return 'asked';
  return planned && !landed ? 'flying' : 'grounded';
}

export const ridesFlight = (fate: FlightFate) => fate !== 'grounded';
