/** Notes where the keys are, before a screen of its own takes them. */
export const noteFocusPlace = (): void => {};

/** Gives them back once that screen has gone. Phones do so by themselves. */
export const returnToFocusPlace = (): void => {};
