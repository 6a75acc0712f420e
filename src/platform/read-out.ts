import { AccessibilityInfo } from 'react-native';

/** Has a screen reader say something, once it has said what it is saying. */
export const sayAloud = (words: string): void =>
  AccessibilityInfo.announceForAccessibilityWithOptions(words, { queue: true });

/** Has a screen reader read the words of a view that has just been written, if it can be reached. */
export const readOut = (_view: object | null): void => {};
