import type { TextStyle } from 'react-native';

import { MONO } from '@/foundation/theme/mono';
import { PROSE_SCALE } from '@/foundation/theme/text-scale';
import { spacing } from '@/foundation/theme/tokens';
import { ownOrder } from '@/platform/styles';

/** How far the phone's text size may enlarge text that stands in narrow or wide boxes. */
export const DENSE_SCALE = 1.35;

export const shape = {
  body: { fontSize: 17, lineHeight: 24 },
  compact: { fontSize: 15, lineHeight: 21 },
  caption: { fontSize: 12, lineHeight: 17 },
  h1: { fontSize: 24, lineHeight: 30, fontWeight: '600', letterSpacing: -0.24 },
  h2: { fontSize: 21, lineHeight: 27, fontWeight: '600', letterSpacing: -0.21 },
  h3: { fontSize: 19, lineHeight: 25, fontWeight: '600', letterSpacing: -0.19 },
  h4: { fontSize: 17, lineHeight: 24, fontWeight: '600', letterSpacing: -0.17 },
  cell: { fontSize: 15, lineHeight: 21 },
  head: { fontSize: 13, lineHeight: 18, fontWeight: '500' },
  // Code runs from the left also where its first words do not.
  code: { fontSize: 13, lineHeight: 21, fontFamily: MONO, writingDirection: 'ltr' },
  math: { fontSize: 14, lineHeight: 22, fontFamily: MONO, writingDirection: 'ltr' },
  strong: { fontWeight: '600' },
  em: { fontStyle: 'italic' },
  keyword: { fontWeight: '600' },
  type: { fontWeight: '500' },
  comment: { fontStyle: 'italic' },
} as const satisfies Record<string, TextStyle>;

/** The roles that a piece of prose can be set in. */
export type TextRole = 'body' | 'compact' | 'caption' | 'h1' | 'h2' | 'h3' | 'h4' | 'cell' | 'head';

export const roleShape = (role: TextRole): TextStyle & { fontSize: number; lineHeight: number } => shape[role];

/** How far the phone's text size may enlarge a role. */
export const roleScale = (role: TextRole | 'code' | 'math') =>
  role === 'body' || role.startsWith('h') ? PROSE_SCALE : DENSE_SCALE;

const codeSpanShapes = new Map<number, TextStyle & { fontSize: number }>();

/** Code among words: monospace letters look larger than their neighbours, so they are set smaller. */
export function codeSpanShape(role: TextRole) {
  const fontSize = Math.max(11, Math.round(shape[role].fontSize * 0.88 * 2) / 2);
  let made = codeSpanShapes.get(fontSize);
  if (!made) {
    made = { ...ownOrder, fontFamily: MONO, fontSize, fontWeight: '400', fontStyle: 'normal', letterSpacing: 0 };
    codeSpanShapes.set(fontSize, made);
  }
  return made;
}

/** Room above a block of prose. */
export const gaps = {
  none: {},
  block: { marginTop: spacing.lg },
  heading: { marginTop: 22 },
  afterHeading: { marginTop: spacing.sm },
} as const;
