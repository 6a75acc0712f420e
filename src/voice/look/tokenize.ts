import { partsWords } from '@/foundation/word-ends';

export interface Token {
  text: string;
  /** Continues the word before it. */
  joins: boolean;
  /** A word of its own with no blank before it, as some scripts write them. */
  tight: boolean;
}

export function tokenize(text: string, afterSpace = /^\s/.test(text)): Token[] {
  const tokens: Token[] = [];
  let isSpaceSeen = afterSpace;
  for (const run of text.match(/\s+|\S+/g) ?? []) {
    if (/^\s/.test(run)) {
      isSpaceSeen = true;
      continue;
    }
    wordsOf(run).forEach((word, at) => tokens.push({ text: word, joins: at === 0 && !isSpaceSeen, tight: at > 0 }));
    isSpaceSeen = false;
  }
  return tokens;
}

/** Whether what follows a text without a blank is a new word all the same. */
export const beginsWord = (before: string, behind: string) =>
  partsWords([...before.slice(-2)].at(-1) ?? '', String.fromCodePoint(behind.codePointAt(0) ?? 0));

function wordsOf(run: string): string[] {
  const words: string[] = [];
  let word = '';
  let before = '';
  for (const character of run) {
    if (before && partsWords(before, character)) {
      words.push(word);
      word = '';
    }
    word += character;
    before = character;
  }
  return [...words, word];
}
