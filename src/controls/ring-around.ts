/** For a button whose face would hide a ring on it from those who come by keys. */
export const ringAround = (radius: number) => ({ borderRadius: radius, outlineOffset: 1 });
