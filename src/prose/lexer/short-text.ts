import type { Token } from 'marked';

import { beginsWith } from '../begins-with';
import { definesLinks, lex } from './lex';
import { lineOffset, restore, shorten, type Left } from './long-block';
import { holdBack } from './tail';

/** Shorter texts than this cost less than shortening them. */
const LONG = 150;

interface ShortText {
  /** Ends like the whole text. */
  text: string;
  /** The blocks of the whole text, when its end is changed as that of the given short one. */
  lex(text: string): Token[];
}

/** The last lines with words stay, as they may still be held back or mended. */
function firstToKeep(lines: string[]): number {
  const withWords = (end: number) => lines.findLastIndex((line, index) => index < end && line.trim() !== '');
  return withWords(withWords(lines.length));
}

/** Makes texts short that mostly begin like the one before. */
export function createShortener(): (text: string) => ShortText {
  /** The text that is left out, the lines that stand in for it, and what it gave. */
  let known: { text: string; standIns: string; left?: Left } = { text: '', standIns: '' };

  return (whole) => {
    const used = beginsWith(whole, known.text) ? known : { text: '', standIns: '' };

    const shortenMore = (text: string, block: Token) => {
      const lines = holdBack(text.slice(0, text.lastIndexOf('\n') + 1), false).split('\n');
      const shorter = shorten(block, used.left, lines, firstToKeep(lines));
      if (!shorter) return;
      const leftOut = text.slice(used.standIns.length, lineOffset(text, shorter.from));
      const standIns = shorter.standIns.map((line) => `${line}\n`).join('');
      known = { text: used.text + leftOut, standIns, left: shorter.left };
    };

    return {
      text: used.standIns + whole.slice(used.text.length),
      lex: (text) => {
        const tokens = lex(text);
        const [first, ...rest] = tokens;
        if (!first) return tokens;
        // Links may be used before they are defined, so then the text is lexed whole.
        const block = definesLinks(tokens) ? undefined : restore(first, used.left);
        if (!block) return used.left ? lex(used.text + text.slice(used.standIns.length)) : tokens;
        if (text.length > LONG && rest.every((token) => token.type === 'space')) shortenMore(text, first);
        return [block, ...rest];
      },
    };
  };
}
