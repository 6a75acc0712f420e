/** The first so many 16-bit units of a text. A character that takes two of them is not cut through. */
export const beginningOf = (text: string, length: number) => text.slice(0, length).replace(/[\uD800-\uDBFF]$/, '');
