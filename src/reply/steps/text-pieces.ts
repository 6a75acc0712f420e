import { lettersOf } from '@/foundation/letters';

/** Longer texts move word by word. */
const MOST_LETTERS = 32;

/**
 * Scripts that run from right to left or whose letters join or move about. Parts of such a text drawn on their own
 * would be wrong letters in the wrong order.
 */
const WHOLE =
  /[\u0590-\u109f\u1100-\u11ff\u1700-\u18af\u1900-\u1c7f\ua800-\uabff\ufb1d-\ufdff\ufe70-\ufefc\u{10800}-\u{11fff}\u{1e800}-\u{1efff}]/u;

const WORD = /\s*\S+\s*/g;

/** Cuts a text into the pieces that can move on their own without harm to it. */
export function piecesOf(text: string): string[] {
  if (text === '') return [];
  if (WHOLE.test(text)) return [text];
  const isShort = [...text].length <= MOST_LETTERS;
  return isShort ? lettersOf(text) : (text.match(WORD) ?? [text]);
}
