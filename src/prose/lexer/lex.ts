import { Lexer, type Token, type TokensList } from 'marked';

import { asMeant } from './as-meant';
import { BlockReader } from './block-reader';
import { formulaParagraphs } from './formulas';
import { shiftWords } from './shifted-words';

const OPTIONS = { gfm: true, breaks: false, tokenizer: new BlockReader() };

const FULL_WIDTH = '\\u2018-\\u201f\\u2026\\u3000-\\u303f\\uff01-\\uff0f\\uff1a-\\uff20\\uff3b-\\uff40\\uff5b-\\uff65';
const DENSE = '\\u1100-\\u11ff\\u3040-\\u30ff\\u3130-\\u318f\\u3400-\\u9fff\\uac00-\\ud7af\\uf900-\\ufaff';

/** Chinese, Japanese and Korean go on after an address without a blank. */
const GOES_ON = new RegExp(`(?:://|www\\.)[^\\s<]*[${FULL_WIDTH}${DENSE}]`, 'i');

/** An address ends at a full-width sign, and at such a letter right after a Latin one. */
const ADDRESS = new RegExp(
  Lexer.rules.inline.gfm.url.source
    .replace('(?:[a-zA-Z0-9\\-]+\\.?)+[^\\s<]*', `(?:[a-zA-Z0-9\\-]+\\.?)+(?:[^\\s<${FULL_WIDTH}${DENSE}]|(?<![a-z\\d.])[${DENSE}])*`),
);

/** A paragraph with more marks than people write. Those that never close would take time with the square of their number. */
const MOST_MARKS = 3000;
const hasTooManyMarks = (text: string) => text.length > MOST_MARKS && (text.match(/[*_~[]/g)?.length ?? 0) > MOST_MARKS;

class InlineReader extends Lexer {
  override inlineTokens(text: string, tokens: Token[] = []): Token[] {
    if (!hasTooManyMarks(text)) return super.inlineTokens(text, tokens);
    tokens.push({ type: 'text', raw: text, text });
    return tokens;
  }
}

function read(source: string): TokensList {
  const formulas: Token[] = [];
  const lexer = new InlineReader(/\$\$|\\\[|\\begin\{/.test(source) ? { ...OPTIONS, extensions: formulaParagraphs(formulas) } : OPTIONS);
  if ((source.includes('://') || source.includes('www.')) && GOES_ON.test(source)) {
    const { rules } = lexer.tokenizer;
    lexer.tokenizer.rules = { ...rules, inline: { ...rules.inline, url: ADDRESS } };
  }
  const tokens = lexer.lex(source);
  for (const formula of formulas) formula.type = 'paragraph';
  return tokens;
}

/** The blocks of a text. While it is `growing`, a comment may yet come to its end. */
export function lex(source: string, growing = false): Token[] {
  try {
    const { text, restore } = asMeant(source, growing);
    const tokens = restore(read(text));
    if (/<su[bp][\s>]/i.test(source)) shiftWords(tokens);
    return tokens;
  } catch {
    // Quotes or lists nested a thousand deep overflow the stack.
    return [{ type: 'text', raw: source, text: source }];
  }
}

/** Whether the source that gave these tokens defines links, which may stand anywhere in it. */
export const definesLinks = (tokens: Token[]) => Object.keys((tokens as Partial<TokensList>).links ?? {}).length > 0;
