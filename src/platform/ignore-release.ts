/** Has the finger or mouse button that is down press nothing when it is lifted. On phones a gesture sees to that itself. */
export const ignoreRelease = (): void => {};
