import type { Token } from 'marked';

import { lex } from './lex';

/** The addresses that links name, wherever they stand. */
export const definitionsOf = (text: string) =>
  text.includes(']:') ? Array.from(text.matchAll(/^ {0,3}\[[^\]^\n][^\]\n]*\]:[ \t]*\S.*$/gm), ([line]) => `${line}\n`).join('') : '';

/** The blocks of a part of a text, which may name links that are defined elsewhere. */
function lexPart(text: string, definitions: string): Token[] {
  if (definitions) {
    const tokens: Token[] = [];
    let left = text.length;
    for (const token of lex(`${text}\n\n${definitions}`)) {
      if (left <= 0) return tokens;
      const isWhole = token.raw.length <= left;
      // Blank lines go on beyond the part. Code that is never closed would take the definitions in.
      if (!isWhole && token.type !== 'space' && token.raw.slice(left).trim()) break;
      tokens.push(isWhole ? token : { ...token, raw: token.raw.slice(0, left) });
      left -= token.raw.length;
    }
  }
  return lex(text);
}

interface Passage {
  tokens: Token[];
  /** Where the next one begins. */
  end: number;
}

/**
 * Reads on in a long text from a place between two blocks, about so far. The last block may go on after that and is left
 * for later.
 */
export function lexOn(text: string, start: number, length: number, definitions: string): Passage {
  const isLast = start + length >= text.length;
  const source = text.slice(start, start + length);
  let tokens = lexPart(source, definitions);
  if (!source.startsWith(tokens.map(({ raw }) => raw).join(''))) {
    // What can't be told apart is shown as it stands, so that nothing of it is lost.
    if (!isLast) return lexOn(text, start, text.length, definitions);
    tokens = [{ type: 'html', raw: source, text: source } as Token];
  }
  if (!isLast) {
    const last = tokens.findLastIndex(({ type }) => type !== 'space');
    if (last <= 0) return lexOn(text, start, 2 * length, definitions);
    tokens = tokens.slice(0, last);
  }
  return { tokens, end: start + tokens.reduce((sum, { raw }) => sum + raw.length, 0) };
}
