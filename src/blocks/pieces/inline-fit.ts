/** The height of a glyph or picture in a line of text of a font size. */
export const inlineFit = (fontSize: number) => Math.floor(fontSize * 0.95);
