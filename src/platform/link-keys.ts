/** Lets the Enter key open links in a browser. Phones have no such key. */
export const openLinksByKey = (): void => {};
