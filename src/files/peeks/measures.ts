import { clamp } from '@/foundation/clamp';

/** Of previews that show the lines of a file, in points. Rows stand one `ROW` apart. */
export const ROW = 18;
export const CODE_SIZE = 11.5;
export const NUMBER_SIZE = 10;
/** The column of line numbers, and the room between it and the code. */
export const GUTTER = 26;
export const GUTTER_GAP = 10;
export const PAD_X = 14;
export const PAD_TOP = 10;
export const PAD_BOTTOM = 12;

const LEAST_ROWS = 3;
export const MAX_ROLL_ROWS = 22;

/** How many rows a preview of this height shows. */
export const rowsFitting = (height: number) =>
  clamp(Math.floor((height - PAD_TOP - PAD_BOTTOM) / ROW), LEAST_ROWS, MAX_ROLL_ROWS);

/** The height that shows just so many rows. */
export const rollerHeight = (rows: number) => PAD_TOP + rows * ROW + PAD_BOTTOM;
