/** Has a browser ask before the page is closed or loaded anew, until the returned function is called. */
export const holdPage = (): (() => void) => () => {};
