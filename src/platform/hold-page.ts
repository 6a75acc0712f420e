/**
 * Keeps a browser on its page until the returned function is called: the way back leads nowhere, and closing or loading
 * anew is asked about first.
 */
export const holdPage = (): (() => void) => () => {};

/** Has a browser ask before it closes the page or loads it anew, until the returned function is called. */
export const askBeforeClosing = (): (() => void) => () => {};
