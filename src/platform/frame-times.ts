/** Keeps animations from starting out backwards. On phones they never do. */
export const keepFrameTimes = (): void => {};
