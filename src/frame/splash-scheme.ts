import { colorScheme } from '@/platform/color-scheme';

/** The phone's own scheme as the app starts, in which the splash is drawn. Read before a saved appearance overrides it. */
export const splashScheme = colorScheme.get();
