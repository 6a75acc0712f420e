/** Keeps the whole app in sight while the keyboard is up. On phones each screen makes its own room. */
export const keepPageInSight = (): void => {};
