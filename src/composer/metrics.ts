import { PixelRatio } from 'react-native';

import { clamp } from '@/foundation/clamp';

/** The measures of the composer, and of everything that is docked to it or looks like it. */

/** The smallest touch target, and the height of a field of one line. */
export const TAP = 44;
/** From the capsule to its row. */
export const INSET = 2;
export const MIN_HEIGHT = 48;
export const RADIUS = 24;
export const ROUND_BUTTON = 36;

export const FIELD_PAD_X = 4;
export const FONT_SIZE = 17;
export const LINE_HEIGHT = 22;
/** The field scrolls beyond these. */
export const MAX_LINES = 6;
/** How far the phone's text size may enlarge the field's text. */
export const MAX_FONT_SCALE = 1.35;

/** Around the attachments' tray, and around the other strips above the field. */
export const TRAY_INSET = 10;

export const LIST_ROW = 44;
/** The half row shows that more follow. */
export const LIST_MAX_ROWS = 5.5;

/** In milliseconds: how long a piece that leaves stays drawn. */
export const LEAVE_MS = 260;

export const lineHeightAt = (fontScale: number) => LINE_HEIGHT * Math.min(fontScale, MAX_FONT_SCALE);

/** The room above and below one line that makes it as high as a touch target. */
export const textInsetAt = (lineHeight: number) => Math.max(0, (TAP - lineHeight) / 2);

export const fieldHeight = (lines: number, lineHeight: number) =>
  PixelRatio.roundToNearestPixel(clamp(lines, 1, MAX_LINES) * lineHeight + 2 * textInsetAt(lineHeight));
