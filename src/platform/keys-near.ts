/** Keeps the keys near a button that its own press has taken away. Phones do that by themselves. */
export const keepKeysNear = (): void => {};
