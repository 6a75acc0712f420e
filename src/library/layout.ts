/** What all lists of the library share, in points. */
export const GUTTER = 20;
export const ROW_TILE = 44;
export const ROW_GAP = 12;
export const ROW_PADDING = 9;
export const GRID_GAP = 12;
export const GRID_COLUMNS = 2;

/** The width of a card, in a list of this one. */
export const columnWidthFor = (listWidth: number) =>
  Math.max(80, Math.floor((listWidth - 2 * GUTTER - GRID_GAP) / GRID_COLUMNS));
