/** Keeps the app where it is when a file is dropped on it. Phones open none by that. */
export const refuseDroppedFiles = (): void => {};
