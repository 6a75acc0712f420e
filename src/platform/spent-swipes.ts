/** Has a swipe end with the finger where nothing scrolls that way. Phones know no other. */
export const endSwipesWithFinger = (): void => {};
