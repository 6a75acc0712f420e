import type { TextStyle } from 'react-native';

/** The measures that all parts of interactive blocks share, in points. */

/** Between the parts at the top of a block. */
export const BLOCK_GAP = 8;
/** Between parts inside it, where no other gap is asked for. */
export const STACK_GAP = 10;
/** By the names that markup gives them. */
export const GAPS: ReadonlyMap<string, number> = new Map([
  ['none', 0],
  ['xs', 4],
  ['sm', 6],
  ['md', 10],
  ['lg', 16],
  ['xl', 24],
]);

export const CARD_PADDING = 16;
/** A well is a card that lies on another one. */
export const WELL_PADDING = 12;
export const WELL_RADIUS = 10;
/** The least height of what takes touches. */
export const TAP = 44;

/** How far the phone's text size may enlarge the words of controls, and large words. */
export const CONTROL_TEXT_SCALE = 1.35;
export const DISPLAY_TEXT_SCALE = 1.2;

export const type = {
  body: { fontSize: 16, lineHeight: 22 },
  title: { fontSize: 16, lineHeight: 21, fontWeight: '600' },
  subtitle: { fontSize: 14, lineHeight: 19 },
  detail: { fontSize: 15, lineHeight: 21 },
  label: { fontSize: 13, lineHeight: 18 },
  control: { fontSize: 15, lineHeight: 20, fontWeight: '500' },
  badge: { fontSize: 12, lineHeight: 16, fontWeight: '500' },
} as const satisfies Record<string, TextStyle>;
