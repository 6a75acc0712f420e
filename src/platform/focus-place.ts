/** Notes where the keys are, before a screen of its own takes them. */
export const noteFocusPlace = (): void => {};

/** Keeps that place for the screen which has just been covered. */
export const keepFocusPlace = (_screen: string): void => {};

/** Gives the keys back once nothing covers the screen any more. Phones do so by themselves. */
export const returnToFocusPlace = (_screen: string): void => {};
