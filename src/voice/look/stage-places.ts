import { CAPTION_HEIGHT } from './caption-sizes';

export const SMALL_ORB = 136;
/** For the words under a lone orb. */
export const UNDER_HEIGHT = 2 * CAPTION_HEIGHT;

const ORB_GAP = 28;
const SMALL_ORB_GAP = 8;
const BELOW_PICTURES = SMALL_ORB + SMALL_ORB_GAP + CAPTION_HEIGHT + 16;
const PICTURES_GAP = 16;
const MOST_CARDS = 0.48;

/** Where all things in the middle of the stage stand, in points from its top. */
export function stagePlaces(height: number, orbSize: number, cards = 0) {
  const cardsHeight = Math.min(cards, Math.round(height * MOST_CARDS));
  const room = height - cardsHeight;
  const below = room - BELOW_PICTURES;
  const alone = cardsHeight > 0 ? aboveCards(room, orbSize) : onItsOwn(room, orbSize);
  return {
    cardsHeight,
    cardsTop: alone.under + CAPTION_HEIGHT,
    orbCenter: { alone: alone.center, pictures: below + SMALL_ORB / 2 },
    aloneScale: alone.size / orbSize,
    orbScale: Math.min(1, SMALL_ORB / orbSize),
    underTop: { alone: alone.under, pictures: below + SMALL_ORB + SMALL_ORB_GAP },
    picturesHeight: Math.max(0, below - PICTURES_GAP),
  };
}

export type StagePlaces = ReturnType<typeof stagePlaces>;

/** On a phone held sideways the orb shrinks, or it would push its words under the buttons. */
function onItsOwn(room: number, orbSize: number) {
  const free = room - ORB_GAP - UNDER_HEIGHT;
  const size = Math.max(0, Math.min(orbSize, free));
  return { size, center: free / 2, under: free / 2 + size / 2 + ORB_GAP };
}

/** The orb's shapes leave room in its square, into which the words may reach. */
function aboveCards(room: number, orbSize: number) {
  const size = Math.max(0, Math.min(orbSize, room - CAPTION_HEIGHT));
  const center = (room - CAPTION_HEIGHT - size * 0.08) / 2;
  return { size, center, under: center + size * 0.33 };
}
