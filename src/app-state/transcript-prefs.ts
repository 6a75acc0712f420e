import { createBoolPref } from '@/foundation/prefs';

/** The transcript keeps following a reply to its end while it is written. */
export const autoScrollPref = createBoolPref('chat-follow-reply', false);

/** Each reply shows its tokens, its time and its share of the plan. */
export const showStatsPref = createBoolPref('show-stats', false);
