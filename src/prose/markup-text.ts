import type { Token, Tokens } from 'marked';

/** Answers to choose from, and points with a sign of their own, begin a line. */
const OWN_LINE = /^(?:\(?(?:\p{L}|[ivxIVX]{2,4}|\d{1,2})[)] |[A-H][.] |[•◦▪‣→·–—]|\d\ufe0f|\p{So})/u;

/** A line that was broken to a width is longer. */
const SHORT = 50;

/** Whether the lines of a text are meant as they stand: verses, an address, sums. Its first one tells. */
export function hasOwnLines(tokens: readonly Token[]): boolean {
  let length = 0;
  for (const { raw } of tokens) {
    const feed = raw.indexOf('\n');
    if (feed >= 0) return length + feed < SHORT;
    length += raw.length;
  }
  return false;
}

/**
 * A line break inside a paragraph reads as a space, but for marks that begin a line, and for lines that are all meant as
 * they stand. `next`: what comes after the text.
 */
export const softBreaks = (text: string, next = '', areOwn = false) =>
  text.includes('\n')
    ? text.replace(/(?<! ) *\n */g, (ends, at: number) => (areOwn || OWN_LINE.test(text.slice(at + ends.length, at + ends.length + 5) || next) ? '\n' : ' '))
    : text;

/** The numbers of a list as they are written, also when some are left out or they count down. Equal ones are counted. */
export function listNumbers({ start, items }: Pick<Tokens.List, 'start' | 'items'>): number[] {
  const written = items.map(({ raw }) => Number.parseInt(raw.trimStart(), 10));
  const isMeant = written.every((number, index) => number >= 0 && number !== written[index - 1]);
  return isMeant ? written : items.map((_, index) => (typeof start === 'number' ? start : 1) + index);
}

/** Display math stands between "$$" and "$$", or "\[" and "\]". */
const BRACKETED_MATH = /^\\\[([^]*)\\\]$/;

/** The source of a paragraph that is display math, also while its closing "$$" has yet to arrive. */
export function displayMath(raw: string): string | null {
  const text = raw.trim();
  const bracketed = BRACKETED_MATH.exec(text)?.[1];
  if (bracketed !== undefined) return bracketed.trim();
  if (/^\\begin\{/.test(text)) return text;
  if (!text.startsWith('$$')) return null;
  if (text.length >= 4 && text.endsWith('$$')) return text.slice(2, -2).trim();
  return /^\$\$[ \t]*\n/.test(text) ? text.slice(2).trim() : null;
}

const SECTION_LINES = 80;

/** A long diff in sections, so that no single native text grows without end. */
export function diffSections(text: string): string[] {
  const lines = text.split('\n');
  const sections: string[] = [];
  for (let start = 0; start < lines.length; start += SECTION_LINES)
    sections.push(lines.slice(start, start + SECTION_LINES).join('\n'));
  return sections;
}

/** The first letter that has a direction: of a script that runs from the right, such as Hebrew or Arabic, or another. */
const FIRST_LETTER = /([\u0590-\u08ff\ufb1d-\ufdff\ufe70-\ufefc])|[A-Za-z\u00c0-\u00d6\u00d8-\u00f6\u00f8-\u058f\u0900-\u1fff\u2e80-\ufb1c]/;

/** The direction that a text reads in, as its first letter tells. */
export const readingDirection = (text: string) => (FIRST_LETTER.exec(text)?.[1] ? 'rtl' : 'ltr');
