/** Keeps views that are on their way out from being reached or read out once more. Phones see to it themselves. */
export const keepLeavingAside = (): void => {};
