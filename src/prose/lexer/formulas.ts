import type { Token, TokenizerExtensionFunction, TokenizerStartFunction, Tokens } from 'marked';

/** Lines up to an empty one. */
const LINES = '(?:(?!\\n[ \\t]*\\n)[^])';
const ENVIRONMENT = `\\\\begin\\{(?<name>[a-z]+\\*?)\\}${LINES}*?(?:\\\\end\\{\\k<name>\\}|(?![^]))`;
const ON_OWN_LINES = `(?:${ENVIRONMENT}|\\$\\$${LINES}*?\\$\\$|\\\\\\[${LINES}*?\\\\\\]|(?:\\$\\$|\\\\\\[)[ \\t]*\\n${LINES}*(?![^]))[ \\t]*(?:\\n|(?![^]))`;
const DISPLAYED = new RegExp(`^ {0,3}${ON_OWN_LINES}`);

const BRACKETED = '(?<!\\\\)\\\\\\((?:(?!\\\\\\()[^`\\n])+?\\\\\\)';
/** Within a sentence. */
const DISPLAYED_AMONG_WORDS = '\\\\\\[(?<=[a-zA-Z\\u00c0-\\uffff:,]\\**[ \\t]*\\\\\\[)(?:(?!\\\\\\[)[^`\\n])*?\\\\\\]';
/** Sums of money are none. */
const BETWEEN_DOLLARS = '(?<!\\\\)(\\$\\$?)(?![\\s$])[^$\\n`]*[^\\s$\\\\`]\\1(?![\\d$])';
/** Within a line. None holds a backtick, so that they never reach across code. */
const FORMULAS = new RegExp(`${BRACKETED}|${DISPLAYED_AMONG_WORDS}|${BETWEEN_DOLLARS}`, 'g');
/** The same while a text grows, up to its end. */
const GROWING = new RegExp(`${FORMULAS.source}|(?<!\\\\)\\$(?![\\s$])[^$\\n\`]*\\\\[^$\\n\`]*$`, 'g');

const LATEX = /[\\^_{}]/;
/** "$|x|$" and "$P(A|B)$", in which no bar ends a cell. */
const BARS = /^\$+\|[^|]+\|\$+$|\([^|()]+\|[^|()]+\)/;

/** Brackets that were escaped around words are none, nor are the names of variables in a script. */
function isFormula(text: string): boolean {
  if (text.includes('**') || text.includes('://')) return false;
  const inner = text.slice(2, -2);
  if (text.startsWith('\\[')) return /(?<!\\)\\[a-z]{2}/i.test(inner);
  if (!text.startsWith('\\(')) return LATEX.test(text) || BARS.test(text);
  return LATEX.test(inner) || /[=<>+*|]/.test(inner) || !/\p{L}{2}/u.test(inner);
}

const SIGN = /[!-#%-/:-@[-`{-~]/g;

/** Where the signs of formulas stand. What stands in a formula means itself. */
export function* signsOfFormulas(source: string, growing: boolean): Generator<number> {
  if (!/\$|\\[([]/.test(source)) return;
  for (const { 0: text, index } of source.matchAll(growing ? GROWING : FORMULAS))
    if (isFormula(text)) for (const sign of text.matchAll(SIGN)) yield index + sign.index;
}

/** Looks no further than the paragraph goes. */
const startOf: TokenizerStartFunction = (source) => {
  const end = source.search(/\n[ \t]*\n/);
  return /\n {0,3}(?:\$\$|\\\[|\\begin\{)/.exec(end < 0 ? source : source.slice(0, end))?.index;
};

/**
 * Has a formula on lines of its own be a paragraph, also right below other words. It goes into `found` and gets its type
 * once all is read: what follows it would be taken for a part of it.
 */
export function formulaParagraphs(found: Token[]) {
  const read: TokenizerExtensionFunction = function (source) {
    const raw = DISPLAYED.exec(source)?.[0];
    if (raw === undefined) return undefined;
    const text = raw.trim();
    const token: Tokens.Generic = { type: 'formula', raw, text, tokens: this.lexer.inline(text) };
    found.push(token);
    return token;
  };
  return { block: [read], startBlock: [startOf], renderers: {}, childTokens: {} };
}

const BEGUN = /(?<!\\)\\\((?:(?!\\[()])[^`\n])*$|\\\[(?<=[a-zA-Z\u00c0-\uffff:,]\**[ \t]*\\\[)(?:(?!\\[[\]])[^`\n])*$/;

/** Where a formula begins that isn't closed yet, when its first sign would show as another. Otherwise the text's length. */
export function unfinishedFormula(text: string): number {
  const begun = BEGUN.exec(text);
  return begun && (begun[0].startsWith('\\[') || isFormula(`${begun[0]}\\)`)) ? begun.index : text.length;
}
