import type { TextStyle } from 'react-native';

/** Keeps an icon and the no-break space after it on one line. Phones do so by themselves. */
export const unbroken: TextStyle = {};

/** The same for a line of code, whose spaces show. */
export const codeOnOneLine: TextStyle = {};
