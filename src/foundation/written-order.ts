/** Signs that turn the order of the letters around them. */
const TURNING = /[\u061c\u200f\u202a-\u202e\u2066-\u2069]/g;

/** A text in which such signs are seen, not obeyed: it can't be read as another command, path, name or line of code. */
export const inWrittenOrder = (text: string) => text.replace(TURNING, '\ufffd');

/**
 * Reads words by which a person agrees to something or gives something away. Whatever asks them reads all that it shows
 * with this.
 */
export const agreedWords = (value: unknown): string | undefined =>
  typeof value === 'string' ? inWrittenOrder(value) : undefined;
