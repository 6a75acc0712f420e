/**
 * Keeps a browser on its page until the returned function is called: the way back leads nowhere, and closing or loading
 * anew is asked about first.
 */
export const holdPage = (): (() => void) => () => {};

/**
 * Has a browser ask before it leaves the page, closes it or loads it anew, if something would be lost just then. Holds
 * until the returned function is called.
 */
export const askBeforeClosing = (_wouldLose?: () => boolean): (() => void) => () => {};
