import type { scriptMachine as phone } from './script-machine';

/** A page has an address of its own. */
export const scriptMachine = (() => undefined) satisfies typeof phone;
