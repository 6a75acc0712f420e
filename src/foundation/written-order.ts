/** Signs that turn the order of the letters around them. */
const TURNING = /[\u061c\u200f\u202a-\u202e\u2066-\u2069]/g;

/** A text in which such signs are seen, not obeyed: it can't be read as another command, path, name or line of code. */
export const inWrittenOrder = (text: string) => text.replace(TURNING, '\ufffd');

/** Signs that nobody sees, and those that end a line. */
const EMPTY = /[\s\u0085\u115f\u1160\u200b-\u200e\u2060-\u2064\u2800\u3164\uffa0]{3,}/g;
const LINE_END = /\r\n|[\n\r\v\f\u0085\u2028\u2029]/;
/** Further in no line begins, and no two words stand further apart. */
const WIDEST = 80;

/** A text without the room that would push the rest of it out of sight. One empty line stays. */
const withoutGaps = (text: string) =>
  text.replace(EMPTY, (gap) => gap.split(LINE_END).slice(-3).map((line) => line.slice(0, WIDEST)).join('\n'));

/**
 * Reads words by which a person agrees to something or gives something away. Whatever asks them reads all that it shows
 * with this.
 */
export const agreedWords = (value: unknown): string | undefined =>
  typeof value === 'string' ? withoutGaps(inWrittenOrder(value)) : undefined;
