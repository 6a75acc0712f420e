import type { TextStyle, ViewStyle } from 'react-native';

/** Styles for what browsers need to be told, and phones do by themselves. */

/** Shows nothing of what lies outside the view's bounds. */
export const clipped: Pick<ViewStyle, 'overflow'> = { overflow: 'hidden' };

/** For a list that only scrolls up and down, in a screen that has a sideways gesture of its own. */
export const scrollsDown: ViewStyle = {};

/** Keeps what keys reach in a scroller clear of the bars that lie over its ends. Phones have no such keys. */
export const focusRoom = (_top: number, _bottom: number): ViewStyle | null => null;

/** For text fields of several lines, which are as high as their text. */
export const growsWithText: TextStyle = {};

/** For texts in boxes no wider than their words: a word too long for its line goes on in the next. */
export const breaksLongWords: TextStyle = {};

/** Keeps words on one line with all their blanks, and an icon at the no-break space after it. */
export const unbroken: TextStyle = {};

/**
 * Among words that run the other way, keeps the signs of code and of links where they were written. A text of several
 * paragraphs has each of them run its own way. Phones do the latter by themselves, and have no style for the former.
 */
export const ownOrder: TextStyle = {};

/** The face of words in vector drawings, where the system doesn't choose it by itself. */
export const drawnFont: string | undefined = undefined;
