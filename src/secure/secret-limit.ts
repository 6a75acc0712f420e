/** The longest text that can be sealed, in UTF-16 units. */
export const MAX_SECRET_CHARS = 1024;
