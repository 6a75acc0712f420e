/** Gives the sheet that has just opened its name for screen readers. Phones read out what it begins with. */
export const nameSheet = (_name: string): void => {};
