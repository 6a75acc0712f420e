/** Has a tap press nothing when something else has come under the finger meanwhile. Phones know no other. */
export const dropSlippedTaps = (): void => {};
