import { FIELD_PAD_X, FONT_SIZE, LINE_HEIGHT, MAX_FONT_SCALE } from './metrics';

/** The text of the field, and of everything that has to break its lines where the field does. */
export const FIELD_TEXT = {
  fontSize: FONT_SIZE,
  lineHeight: LINE_HEIGHT,
  paddingHorizontal: FIELD_PAD_X,
  includeFontPadding: false,
} as const;

export const FIELD_SCALE = { maxFontSizeMultiplier: MAX_FONT_SCALE };

/** An empty last line has no height by itself. */
export const withLastLine = (text: string) => (text.endsWith('\n') ? `${text}\u200b` : text);

/** More characters than a field at its full height can show. */
const MANY = 2000;

/** As much of a text as its field's height depends on. */
export const sizingText = (text: string) => withLastLine(text.slice(0, MANY));
