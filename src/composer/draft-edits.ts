import { clamp } from '@/foundation/clamp';

import type { Selection } from './draft';

/** A changed text and where its caret goes. */
export interface Edited {
  text: string;
  caret: number;
}

/** Without a selection, edits go to the end of the text. */
export type Selected = Partial<Selection> | null;

/** The "/" or "@" that the caret's word begins with. */
export interface Trigger {
  start: number;
  char: '/' | '@';
  /** From the character to the caret. */
  query: string;
}

const BLANK = /\s/;

const endsInWord = (text: string) => text !== '' && !BLANK.test(text.charAt(text.length - 1));
const beginsWithWord = (text: string) => text !== '' && !BLANK.test(text.charAt(0));

function around(text: string, selected: Selected) {
  const placeOf = (at = text.length) => clamp(at, 0, text.length);
  const ends = [placeOf(selected?.start), placeOf(selected?.end)];
  const from = Math.min(...ends);
  const to = Math.max(...ends);
  return { from, to, before: text.slice(0, from), after: text.slice(to) };
}

/** Puts words in place of the selection, with the spaces that set them apart. */
export function insertWords(text: string, selected: Selected, words: string): Edited {
  const { before, after } = around(text, selected);
  const head = `${before}${endsInWord(before) ? ' ' : ''}${words}`;
  return { text: `${head}${beginsWithWord(after) ? ' ' : ''}${after}`, caret: head.length };
}

/** Begins a mention in place of the selection, unless the caret already stands in one. */
export function startMention(text: string, selected: Selected): Edited {
  const { from, to, before, after } = around(text, selected);
  if (from === to && detectCommandTrigger(text, from)?.char === '@') return { text, caret: from };
  const head = `${before}${endsInWord(before) ? ' ' : ''}@`;
  return { text: head + after, caret: head.length };
}

export function detectCommandTrigger(text: string, caret: number): Trigger | null {
  for (let at = caret - 1; at >= 0; at -= 1) {
    const char = text.charAt(at);
    if (BLANK.test(char)) return null;
    if (char !== '/' && char !== '@') continue;
    if (at > 0 && !BLANK.test(text.charAt(at - 1))) return null;
    return { start: at, char, query: text.slice(at + 1, caret) };
  }
  return null;
}
