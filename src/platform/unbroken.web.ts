import type { unbroken as phone } from './unbroken';

/** Browsers may break a line beside an icon even at a no-break space, and a single line loses the blanks that it begins with. */
export const unbroken = { whiteSpace: 'pre' } as typeof phone;
