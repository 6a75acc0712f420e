import type { TextStyle } from 'react-native';

/** Keeps words on one line with all their blanks, and an icon at the no-break space after it. Phones do so by themselves. */
export const unbroken: TextStyle = {};
