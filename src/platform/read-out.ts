/** Has a screen reader read the words of a view that has just been written, if it can be reached. */
export const readOut = (_view: object | null): void => {};
