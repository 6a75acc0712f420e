import type { ViewStyle } from 'react-native';

import type * as phone from './styles';

/** Browsers scroll a hidden overflow to what has the focus; a clipped one stays where it is. */
export const clipped = { overflow: 'clip' as 'hidden' } satisfies typeof phone.clipped;

/**
 * What the screen says about its touches ends at each scroller in it: there a browser would take a sideways finger, and
 * perhaps leave the page with it.
 */
export const scrollsDown = { touchAction: 'pan-y' } as typeof phone.scrollsDown;

export const focusRoom = ((top, bottom) =>
  ({ scrollPaddingTop: top, scrollPaddingBottom: bottom }) as ViewStyle) satisfies typeof phone.focusRoom;

// Where a browser doesn't know this yet, the text scrolls in the field's least height.
export const growsWithText = { fieldSizing: 'content' } as typeof phone.growsWithText;

/** Otherwise a browser makes the box as wide as the word. */
export const breaksLongWords = { overflowWrap: 'anywhere' } as typeof phone.breaksLongWords;

/** Browsers may break a line beside an icon even at a no-break space, and a single line loses the blanks that it begins with. */
export const unbroken = { whiteSpace: 'pre' } as typeof phone.unbroken;

export const ownOrder = { unicodeBidi: 'plaintext' } as typeof phone.ownOrder;

/** The one that all other words have. */
export const drawnFont: typeof phone.drawnFont = '-apple-system, BlinkMacSystemFont, "Segoe UI", Roboto, Helvetica, Arial, sans-serif';
