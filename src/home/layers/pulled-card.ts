import { clamp } from '@/foundation/clamp';

/** In points. */
const EDGE_GAP = 12;
const SMALL_CORNER = 22;
/** A smaller share of the window shows nothing. */
const MIN_SHARE = 0.02;

interface Size {
  width: number;
  height: number;
}

/**
 * The frame of a new chat's page that has been pulled in so far: a card with the window's proportions that grows from
 * the right edge until it is the window.
 */
export function pulledCard(pull: number, { width, height }: Size) {
  'worklet';
  const wide = Math.max(1, width);
  const done = clamp(pull / wide);
  const left = width - pull;
  const cardWidth = Math.max(0, width - EDGE_GAP * (1 - done) - left);
  const share = cardWidth / wide;
  return {
    left,
    top: (height * (1 - share)) / 2,
    width: cardWidth,
    height: height * share,
    borderRadius: SMALL_CORNER * (1 - done),
    opacity: share < MIN_SHARE ? 0 : 1,
  };
}
