/**
 * The splash: the mark in the middle of a plain ground. The phones' own splash screens, the page's HTML shell and the
 * launch curtain all show it, so that nobody sees one take over from the other.
 */

/** Width and height of the mark, in points. */
export const SPLASH_MARK = 76;
export const SPLASH_GROUND = { light: '#f5f5f4', dark: '#121212' } as const;
export const SPLASH_INK = { light: '#141414', dark: '#ffffff' } as const;
