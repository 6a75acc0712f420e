/** The address of a picture that shows a drawing's text, or null when it holds none. Phones draw it themselves. */
export const svgPicture: ((text: string) => string | null) | null = null;
