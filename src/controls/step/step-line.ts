import type { TextProps, TextStyle, ViewStyle } from 'react-native';

import { PROSE_SCALE } from '@/foundation/theme/text-scale';
import { typography } from '@/foundation/theme/tokens';

/** The text of step rows, a little smaller than the running text around them. */
export const stepShape = {
  fontSize: typography.body.fontSize - 1,
  lineHeight: typography.body.lineHeight - 2,
} satisfies TextStyle;

/** How far the phone's text size may enlarge it. */
export const STEP_TEXT_SCALE = PROSE_SCALE;

export const STEP_ROW_HEIGHT = stepShape.lineHeight;
/** How far rows, and what unfolds under them, reach out to the sides. */
export const STEP_ROW_BLEED = 0;

export const CHEVRON = 13;

/** What the pieces of a step's one line share. */
export const stepLine = {
  words: { flexShrink: 1, minWidth: 0 },
  chevron: { width: CHEVRON, height: CHEVRON, flexShrink: 0 },
  /** The end of a command gives way before all else. */
  commandTail: { flexShrink: 1000, minWidth: 0 },
  piece: { numberOfLines: 1, ellipsizeMode: 'tail' },
} as const satisfies Record<string, ViewStyle | TextProps>;
