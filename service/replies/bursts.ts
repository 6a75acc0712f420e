/*
 * Scripts a reply with uneven timing: two bursts with delays of 400 and 3000, then plain strings.
 */
import type { Reply } from '../chat/reply';

/**
 * Ends with a blank line, so the next burst opens a new paragraph.
 */
const TIDES = `The sea is pulled towards the moon, and a little towards the sun. Where the moon stands overhead the water rises, and on the far side of the earth it rises too, because there the earth itself is pulled away from under it. Between these two hills of water lie two valleys, and the earth turns through all four of them in a day.

That is why there are two high tides and two low ones, each about six hours after the other. The moon moves on meanwhile, so tomorrow they come some fifty minutes later.

`;

/**
 * The second burst stops in mid-sentence and the next string goes on with the comma, so the text
 * is incomplete in between.
 */
export const bursts: Reply = {
  about: 'Words that arrive many at once, then none for three seconds',
  title: 'Why there are tides',
  parts: [{ burst: TIDES, after: 400 }, { burst: 'When sun and moon pull the same way', after: 3000 }, ', at new and at full moon, the tide is highest. ', 'A week later they pull at right angles, and it is lowest.'],
};
