import type { TextStyle } from 'react-native';

/**
 * Among words that run the other way, keeps the signs of code and of links where they were written. A text of several
 * paragraphs has each of them run its own way. Phones do the latter by themselves, and have no style for the former.
 */
export const ownOrder: TextStyle = {};
