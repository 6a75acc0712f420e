import type { clipped as phone } from './clipped';

/** Browsers scroll a hidden overflow to what has the focus; a clipped one stays where it is. */
export const clipped = { overflow: 'clip' as 'hidden' } satisfies typeof phone;
