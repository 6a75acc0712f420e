import type { onBackButton as phone } from './back-button';

/** A browser's back button is the router's. */
export const onBackButton = (() => () => {}) satisfies typeof phone;
