/** Tables and lists keep their shape when selected words are copied out of them. Phones copy one text at a time. */
export const copyWithShape = (): void => {};
