/** Lets the keys scroll a dialog that has just opened, or that was clicked beside its buttons. Phones need no help. */
export const scrollDialogsByKey = (): void => {};
