import { typography } from '@/foundation/theme/tokens';

/** The person's own words stand in a bubble. At least this much room stays beside it. */
export const BUBBLE_LEAD = 48;
export const BUBBLE_PAD_X = 14;
export const BUBBLE_PAD_Y = 9;
export const BUBBLE_RADIUS = 20;
export const BUBBLE_TEXT = typography.body;

/** How far the phone's text size may enlarge the small lines around messages. */
export const SMALL_WORDS_SCALE = 1.4;
