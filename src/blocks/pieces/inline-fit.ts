import type { ViewStyle } from 'react-native';

import { inlineBox } from '@/prose/inline-box';

/** The height of a glyph or picture in a line of text of a font size. */
export const inlineFit = (fontSize: number) => Math.floor(fontSize * 0.95);

/** The height of capitals as a share of the font size. */
const CAPITALS = 0.72;

/** Centres a box of a height on the letters beside it. */
export const inLine = (height: number, fontSize: number): ViewStyle => ({
  ...inlineBox,
  transform: [{ translateY: (height - fontSize * CAPITALS) / 2 }],
});
