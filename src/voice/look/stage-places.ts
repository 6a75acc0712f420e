import { clamp } from '@/foundation/clamp';

import { CAPTION_HEIGHT } from './caption-sizes';

/** Under pictures. On a phone held sideways it shrinks further, and leaves them half of the room. */
const SMALL_ORB = 136;
const SMALLEST_ORB = 40;
/** For the words under a lone orb. */
export const UNDER_HEIGHT = 2 * CAPTION_HEIGHT;

const ORB_GAP = 28;
const SMALL_ORB_GAP = 8;
const BELOW_WORDS = 16;
const BELOW_SMALL_ORB = SMALL_ORB_GAP + CAPTION_HEIGHT + BELOW_WORDS;
const PICTURES_GAP = 16;
const MOST_CARDS = 0.48;

interface Details {
  /** The orb fills its square. */
  isDisc?: boolean;
  /** How high the words under the orb are. */
  words?: number;
}

/** Where all things in the middle of the stage stand, in points from its top. */
export function stagePlaces(height: number, orbSize: number, cards = 0, { isDisc = false, words = 0 }: Details = {}) {
  const cardsHeight = Math.min(cards, Math.round(height * MOST_CARDS));
  const room = height - cardsHeight;
  const smallOrb = clamp(height / 2 - BELOW_SMALL_ORB - PICTURES_GAP, SMALLEST_ORB, SMALL_ORB);
  const below = room - smallOrb - Math.max(BELOW_SMALL_ORB, SMALL_ORB_GAP + words + BELOW_WORDS);
  const alone = cardsHeight > 0 ? aboveCards(room, orbSize, isDisc) : onItsOwn(room, orbSize, words);
  return {
    cardsHeight,
    cardsTop: alone.under + CAPTION_HEIGHT,
    orbCenter: { alone: alone.center, pictures: below + smallOrb / 2 },
    aloneScale: alone.size / orbSize,
    orbScale: Math.min(1, smallOrb / orbSize),
    underTop: { alone: alone.under, pictures: below + smallOrb + SMALL_ORB_GAP },
    picturesHeight: Math.max(0, below - PICTURES_GAP),
  };
}

/** On a phone held sideways the orb shrinks, or it would push its words under the buttons. */
function onItsOwn(room: number, orbSize: number, words: number) {
  const free = room - ORB_GAP - Math.max(UNDER_HEIGHT, words + BELOW_WORDS);
  const size = Math.max(0, Math.min(orbSize, free));
  return { size, center: free / 2, under: free / 2 + size / 2 + ORB_GAP };
}

/** The orb's shapes leave room in its square, into which the words may reach. A disc doesn't. */
function aboveCards(room: number, orbSize: number, isDisc: boolean) {
  const size = Math.max(0, Math.min(orbSize, room - CAPTION_HEIGHT));
  const center = (room - CAPTION_HEIGHT - (isDisc ? 0 : size * 0.08)) / 2;
  return { size, center, under: center + size * (isDisc ? 0.5 : 0.33) };
}
