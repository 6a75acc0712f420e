/** What the lists of the store share, in points. */
export const GUTTER = 20;
export const ROW_LOGO = 56;
export const LOGO_GAP = 12;
export const ROW_PADDING = 10;
/** About as high as a row is. */
export const ROW_HEIGHT = ROW_LOGO + 2 * ROW_PADDING;
export const TAP_TARGET = 44;
