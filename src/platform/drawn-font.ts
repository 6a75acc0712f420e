/** The face of words in vector drawings, where the system doesn't choose it by itself. */
export const drawnFont: string | undefined = undefined;
