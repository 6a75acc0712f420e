import type * as phone from './said-as';

/** Browsers give no name to an element without a role. Phones would say "image" after it. */
export const saidAs = ((words) => ({ role: 'img', 'aria-label': words })) satisfies typeof phone.saidAs;
