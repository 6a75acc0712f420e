const SEPARATOR = ' · ';

/** A line of several facts, which breaks between them: "142 MB" stays together. Other lines stay as they are. */
export const unbrokenFacts = (line: string): string =>
  line.includes(SEPARATOR)
    ? line
        .split(SEPARATOR)
        .map((fact) => fact.replaceAll(' ', '\u00a0'))
        .join(SEPARATOR)
    : line;
