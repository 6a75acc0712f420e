import type { Token } from 'marked';

import { beginsWith } from './begins-with';
import { lex } from './lexer/lex';
import { createShortLexer } from './lexer/short-text';
import { endsInCode, holdBack, mendTail, withoutCutMarker, withoutMarker } from './lexer/tail';

export const withPlainLineEnds = (text: string) => (text.includes('\r') ? text.replace(/\r\n?/g, '\n') : text);

/** The blocks of a finished text. */
export const lexBlocks = (text: string | undefined): Token[] => (text ? lex(withPlainLineEnds(text)) : []);

/** The blocks of a text that was stopped while it grew: all that it says, without marks that are half written. */
export function lexCutOff(text: string): Token[] {
  const source = withoutCutMarker(withPlainLineEnds(text));
  return lex(mendTail(source, lex(source), true));
}

/** The block that is still being written: the last one that is more than blank lines; -1 when there is none. */
export const lastContentIndex = (tokens: readonly Token[]) => tokens.findLastIndex((token) => token.type !== 'space');

/**
 * Lexes a text that grows, again and again. A block is settled once another has begun after it: from then on it stays
 * the same object. What comes after is shown without marks that are half written; with `keepOpenCode` an open code
 * block shows to its last character instead.
 */
export function createBlockLexer(keepOpenCode = false): (text: string) => Token[] {
  const { shorten, lex: lexShort } = createShortLexer();
  let settled: Token[] = [];
  let settledText = '';

  return (text) => {
    const source = withPlainLineEnds(text);
    if (!beginsWith(source, settledText)) {
      settled = [];
      settledText = '';
    }
    let tail = shorten(source.slice(settledText.length));
    const lexEnding = (ending: string) => lexShort({ ...tail, text: ending });
    // A marker alone may yet turn out to go on with the block before it.
    let decided = withoutMarker(tail.text);
    let tokens = lexEnding(decided);
    const last = lastContentIndex(tokens);
    if (last > 0) {
      const finished = tokens.slice(0, last);
      settled = settled.concat(finished);
      settledText += finished.map((token) => token.raw).join('');
      tail = shorten(source.slice(settledText.length));
      decided = withoutMarker(tail.text);
      // Links that are defined in a settled block are not known after it.
      tokens = finished.some((token) => token.type === 'def') ? lexEnding(decided) : tokens.slice(last);
    }
    if (keepOpenCode && tokens[lastContentIndex(tokens)]?.type === 'code') return settled.concat(lexShort(tail));

    const inCode = endsInCode(tokens);
    const held = holdBack(decided, inCode);
    if (held !== decided) tokens = lexEnding(held);
    const mended = holdBack(mendTail(held, tokens), inCode);
    return settled.concat(mended === held ? tokens : lexEnding(mended));
  };
}
