import type { runOnUINow as phone } from './run-on-ui-now';

/** A browser has one thread for everything. */
export const runOnUINow = ((work, ...args) => work(...args)) satisfies typeof phone;
