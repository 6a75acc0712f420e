/**
 * Where a growing text may be cut: after the blank behind a word. Some scripts have no blanks; their text may be cut after
 * each character, but not where a line could not break either, or the last character would move when the next one comes.
 */

/** Thai, Lao, Myanmar, Khmer, kana, Han and full-width forms. */
const UNSPACED =
  /[\u0E00-\u0EFF\u1000-\u109F\u1780-\u17FF\u3000-\u312F\u31F0-\u31FF\u3400-\u4DBF\u4E00-\u9FFF\uF900-\uFAFF\uFF00-\uFFEF\u{20000}-\u{3FFFF}]/u;
/** Belongs to the character before it: accents, joiners and closing marks. */
const JOINS_BEFORE = /[\p{M}\u200D\u0E30\u0E32\u0E33\u0E45\u0EB0\u0EB2\u0EB3、。〉》」』】〕〗〙〛！），．：；？］｝～”’…!?,.:;)]/u;
/** Belongs to the character behind it: opening marks, vowels written first and signs that stack a letter below. */
const JOINS_BEHIND = /[\u0E40-\u0E44\u0EC0-\u0EC4\u1039\u17D2〈《「『【〔〖〘〚（［｛]/u;

const isBlank = (text: string, at: number) => /\s/.test(text.charAt(at));

function characterBefore(text: string, at: number): string {
  const isPair = /[\uDC00-\uDFFF]/.test(text.charAt(at - 1)) && /[\uD800-\uDBFF]/.test(text.charAt(at - 2));
  return text.slice(isPair ? at - 2 : at - 1, at);
}

const characterAt = (text: string, at: number) => String.fromCodePoint(text.codePointAt(at) ?? 0);

/** Whether a text without blanks may be cut between two characters that follow each other. */
export const partsWords = (before: string, behind: string) =>
  UNSPACED.test(before) && !JOINS_BEHIND.test(before) && !JOINS_BEFORE.test(behind);

export const isWordEnd = (text: string, at: number): boolean =>
  isBlank(text, at - 1) || partsWords(characterBefore(text, at), characterAt(text, at));

/** The end of the first word from a position on, with the blank behind it. */
export function firstWordEnd(text: string, start: number): number {
  let end = start;
  while (end < text.length && isBlank(text, end)) end += 1;
  do end += 1;
  while (end < text.length && !isWordEnd(text, end));
  return Math.min(end, text.length);
}

/** The last word end between two positions, or the first position when there is none. */
export function lastWordEnd(text: string, from: number, to: number): number {
  let end = to;
  while (end > from && !isWordEnd(text, end)) end -= 1;
  return end;
}
