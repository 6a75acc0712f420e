import { createBoolPref } from '@/foundation/prefs';

/** Whether the home page suggests anything. */
export const showSuggestionsPref = createBoolPref('home-suggestions', true);
