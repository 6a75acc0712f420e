import { PixelRatio } from 'react-native';

import { spacing } from '@/foundation/theme/tokens';

/** In points, as the lists of threads, projects and files share them. */
export const ROW = {
  gutter: 16,
  /** Of the ground that a pressed row shows. */
  washInset: 8,
  washGap: 2,
  washRadius: 17,
  paddingVertical: 10,
  sidebarPadding: 14,
  titleSize: 17,
  titleLine: 22,
  titleLines: 2,
  gap: 3,
  metaSize: 13,
  metaLine: 18,
  glyph: 13,
  status: 18,
  dot: 7,
} as const;

export const FOLDER = {
  glyph: 16,
  gap: 10,
  chevron: 12,
  /** Of what the folder holds. */
  indent: 26,
} as const;

export const HEADING = {
  size: 15,
  line: 20,
  /** Above the first heading of a list, and above the others. */
  top: spacing.sm,
  between: spacing.xl,
  bottom: 6,
} as const;

/** About how high a row with a title and a line below it is, for lists that have yet to measure theirs. */
export const ROW_ESTIMATE = PixelRatio.roundToNearestPixel(
  2 * ROW.paddingVertical + ROW.gap + (ROW.titleLine + ROW.metaLine) * PixelRatio.getFontScale(),
);
