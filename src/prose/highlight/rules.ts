import type { Grammar } from './grammars';
import type { Tone } from './runs';

/** One kind of token. */
export interface Rule {
  /** The characters that it can begin with, so that it is tried at no others. */
  first: RegExp;
  /** Sticky: it matches where the walk stands. */
  pattern: RegExp;
  tone?: Tone | ((code: string, start: number, end: number) => Tone | undefined);
  /** Set by the edges of a markup tag: whether the walk is inside one from here on. */
  inTag?: boolean;
}

/** A letter of any script, as a part of a character class. */
const LETTER = 'A-Za-z\\u00aa-\\u024f\\u0370-\\u1fff\\u3040-\\ud7ff';
const WORD = `[${LETTER}\\d_$]`;
const NOT_IN_WORD = `(?<!${WORD})`;
const WORD_START = new RegExp(`[${LETTER}_$]`);

const sticky = (source: string) => new RegExp(source, 'y');
const literal = (text: string) => text.replace(/[^\w\s]/g, '\\$&');
const startOf = (marker: string) => new RegExp(literal(marker.charAt(0)));

const comment = (marker: string, source: string): Rule => ({
  first: startOf(marker),
  pattern: sticky(source),
  tone: 'comment',
});

const blockComment = ([open, close]: readonly [string, string]) =>
  comment(open, `${literal(open)}[^]*?(?:${literal(close)}|$)`);

/** "#" is too common inside words and addresses to begin a comment there. */
const lineComment = (marker: string) => comment(marker, `${marker === '#' ? '(?<!\\S)' : ''}${literal(marker)}[^\\n]*`);

const SHORT_STRING = `'(?:\\\\[^\\n][^']{0,6}|[^\\\\'\\n]{1,2})'`;

function strings({ quotes = '', multilineQuotes = '', shortSingleQuote, keyStrings }: Grammar): Rule[] {
  const isKey = (code: string, end: number) => /^\s*:/.test(code.slice(end, end + 8));
  const tone: Rule['tone'] = keyStrings ? (code, _start, end) => (isKey(code, end) ? 'type' : 'string') : 'string';
  const upTo = (quote: string, stop: string) => sticky(`${quote}(?:[^\\\\${quote}${stop}]+|\\\\[^]?)*${quote}?`);
  return [
    ...Array.from(quotes, (quote) => ({
      first: new RegExp(quote),
      pattern: quote === "'" && shortSingleQuote ? sticky(SHORT_STRING) : upTo(quote, '\\n'),
      tone,
    })),
    ...Array.from(multilineQuotes, (quote) => ({ first: new RegExp(quote), pattern: upTo(quote, ''), tone })),
  ];
}

const TRIPLE_STRING: Rule = { first: /["']/, pattern: sticky(`("""|''')[^]*?(?:\\1|$)`), tone: 'string' };

const DOLLAR: Rule = {
  first: /\$/,
  pattern: sticky('\\$(?:\\{[^}\\n]*\\}|[A-Za-z_]\\w*|[\\d@#?*!$-])'),
  tone: 'variable',
};

const AT_NAME: Rule = { first: /@/, pattern: sticky(`${NOT_IN_WORD}@[${LETTER}_][${LETTER}\\d_-]*`), tone: 'keyword' };

const NUMBER: Rule = {
  first: /\d/,
  pattern: sticky(
    `${NOT_IN_WORD}(?:0[xX][\\da-fA-F_]+|0[bB][01_]+|0[oO][0-7_]+|\\d[\\d_]*(?:\\.\\d[\\d_]*)?(?:[eE][+-]?\\d+)?)[A-Za-z%]*`,
  ),
  tone: 'number',
};

const lineStart = (code: string, at: number) => code.lastIndexOf('\n', at - 1) + 1;

function beginsCommand(code: string, at: number): boolean {
  let before = at - 1;
  while (code[before] === ' ' || code[before] === '\t') before--;
  return before < 0 || /[\n;|&]/.test(code[before]!);
}

function wordTone(grammar: Grammar): Exclude<Rule['tone'], Tone> {
  const { keywords, constants, capitalTypes, dollarVariables, lineKeys, anyCase } = grammar;
  return (code, start, end) => {
    if (
      lineKeys &&
      /^\s*:/.test(code.slice(end, end + 4)) &&
      /^[ \t-]*$/.test(code.slice(lineStart(code, start), start))
    )
      return 'type';
    const word = code.slice(start, end);
    // A member may be called like a keyword; three points spread a value.
    if (code[start - 1] !== '.' || code[start - 2] === '.') {
      if (keywords.has(anyCase ? word.toLowerCase() : word)) return 'keyword';
      if (constants.has(word)) return 'number';
    }
    if (capitalTypes && /^[A-Z]./.test(word)) return 'type';
    if (dollarVariables && beginsCommand(code, start)) return 'type';
    return capitalTypes && code[end] === '(' ? 'variable' : undefined;
  };
}

const word = (grammar: Grammar): Rule => ({
  first: WORD_START,
  pattern: sticky(`${NOT_IN_WORD}[${LETTER}_$]${WORD}*`),
  tone: wordTone(grammar),
});

const TAG_NAME: Rule = { first: /</, pattern: sticky('<\\/?[A-Za-z][\\w:.-]*'), tone: 'keyword', inTag: true };
const TAG_END: Rule = { first: />/, pattern: sticky('>'), inTag: false };
const ATTRIBUTE: Rule = { first: /[A-Za-z_:@]/, pattern: sticky(`(?<=[\\s"'])[A-Za-z_:@][\\w:@.-]*`), tone: 'type' };

/** What a code of this grammar is made of, each rule before those that it wins over. */
export function rulesOf(grammar: Grammar): { outside: Rule[]; inTag: Rule[] } {
  const comments = [
    ...(grammar.blockComments ?? []).map(blockComment),
    ...(grammar.lineComments ?? []).map(lineComment),
  ];
  const rest = [
    ...(grammar.tripleQuotes ? [TRIPLE_STRING] : []),
    ...strings(grammar),
    ...(grammar.dollarVariables ? [DOLLAR] : []),
    ...(grammar.atNames ? [AT_NAME] : []),
    NUMBER,
    word(grammar),
  ];
  return grammar.markup
    ? { outside: [...comments, TAG_NAME], inTag: [...comments, TAG_END, ATTRIBUTE, ...rest] }
    : { outside: [...comments, ...rest], inTag: [] };
}
