import type * as phone from './unbroken';

/** Browsers may break a line beside an icon even at a no-break space. */
export const unbroken = { whiteSpace: 'nowrap' } as typeof phone.unbroken;

/** Browsers would draw the spaces before its words as none. */
export const codeOnOneLine = { whiteSpace: 'pre' } as typeof phone.codeOnOneLine;
