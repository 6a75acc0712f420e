import type { drawnFont as phone } from './drawn-font';

/** The one that all other words have. */
export const drawnFont: typeof phone = '-apple-system, BlinkMacSystemFont, "Segoe UI", Roboto, Helvetica, Arial, sans-serif';
