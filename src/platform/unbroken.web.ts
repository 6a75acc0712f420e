import type { unbroken as phone } from './unbroken';

/** Browsers may break a line beside an icon even at a no-break space. */
export const unbroken = { whiteSpace: 'nowrap' } as typeof phone;
