/** Lets an open sheet stay what it is when the window changes its shape. Phones have nothing to keep. */
export const keepSheetForm = (): void => {};
