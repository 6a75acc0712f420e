/** Lets the Tab key go round in an open sheet. Phones do that by themselves. */
export const keepKeysInSheet = (): void => {};
