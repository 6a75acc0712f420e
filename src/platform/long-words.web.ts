import type { breaksLongWords as phone } from './long-words';

/** Otherwise a browser makes the box as wide as the word. */
export const breaksLongWords = { overflowWrap: 'anywhere' } as typeof phone;
