import type { splash as phone } from './splash';

/** The page's HTML shell draws the splash over the app, and there it stays until it is told to go. */
export const splash = {
  keepUp: () => {},
  vanishAtOnce: () => {},
  hide: () => document.getElementById('splash')?.remove(),
} satisfies typeof phone;
