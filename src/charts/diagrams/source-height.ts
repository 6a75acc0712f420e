import { shownSource } from './source-sharing';

/** How far the phone's text size may enlarge a diagram's text. */
export const SOURCE_TEXT_SCALE = 1.3;
export const SOURCE_LINE = 19;
export const SOURCE_PADDING = 12;
const SOURCE_MAX = 256;

export function sourceHeight(source: string, fontScale: number): number {
  const text = shownSource(source);
  if (text === '') return 0;
  const lines = text.split('\n').length * SOURCE_LINE * Math.min(fontScale, SOURCE_TEXT_SCALE);
  return Math.min(SOURCE_MAX, Math.ceil(lines) + 2 * SOURCE_PADDING);
}
