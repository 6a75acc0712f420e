/** The parts of an absolute address, or nothing where a text is none. */
export const addressOf = (url: string) => {
  try {
    return new URL(url);
  } catch {
    return null;
  }
};
