import type { Token } from 'marked';

import { beginsWith } from '../begins-with';
import { definesLinks, lex } from './lex';
import { lineOffset, restore, shorten, type Left } from './long-block';
import { holdBack } from './tail';

/** Shorter texts than this cost less than shortening them. */
const LONG = 150;

/** The beginning of a text that is left out, the lines that stand in for it, and what it gave. */
interface LeftOut {
  text: string;
  /** The whole lines of the text by then. Only a text that still has them ends in lines that were not left out. */
  seen: string;
  standIns: string;
  block?: Left;
}

/** A text without the finished lines of the long block that it begins with. */
interface ShortText {
  text: string;
  leftOut: LeftOut;
}

const NOTHING: LeftOut = { text: '', seen: '', standIns: '' };

/** The last lines with words stay, as they may still be held back or mended. */
function firstToKeep(lines: string[]): number {
  const withWords = (end: number) => lines.findLastIndex((line, index) => index < end && line.trim() !== '');
  return withWords(withWords(lines.length));
}

function leaveOutMore({ text, leftOut }: ShortText, block: Token): LeftOut | undefined {
  const end = text.lastIndexOf('\n') + 1;
  const lines = holdBack(text.slice(0, end), false).split('\n');
  const shorter = shorten(block, leftOut.block, lines, firstToKeep(lines));
  return (
    shorter && {
      text: leftOut.text + text.slice(leftOut.standIns.length, lineOffset(text, shorter.from)),
      seen: leftOut.text + text.slice(leftOut.standIns.length, end),
      standIns: shorter.standIns.map((line) => `${line}\n`).join(''),
      block: shorter.left,
    }
  );
}

/** For texts that mostly begin like the one before. */
export function createShortLexer() {
  let known = NOTHING;

  return {
    shorten(text: string): ShortText {
      const leftOut = beginsWith(text, known.seen) ? known : NOTHING;
      return { text: leftOut.standIns + text.slice(leftOut.text.length), leftOut };
    },

    /** The blocks of the whole text. */
    lex(short: ShortText): Token[] {
      const { text, leftOut } = short;
      const tokens = lex(text, true);
      const [first, ...rest] = tokens;
      if (!first) return tokens;
      // Links may be used before they are defined, so then the text is lexed whole.
      const block = definesLinks(tokens) ? undefined : restore(first, leftOut.block);
      if (!block) return leftOut.block ? lex(leftOut.text + text.slice(leftOut.standIns.length), true) : tokens;
      if (text.length > LONG && rest.every((token) => token.type === 'space'))
        known = leaveOutMore(short, first) ?? known;
      return [block, ...rest];
    },
  };
}
