import type { TextStyle } from 'react-native';

/** For texts in boxes no wider than their words: a word too long for its line goes on in the next. Phones do so by themselves. */
export const breaksLongWords: TextStyle = {};
