/** Longer texts move word by word. */
const MOST_LETTERS = 32;

/**
 * Scripts that run from right to left or whose letters join or move about. Parts of such a text drawn on their own
 * would be wrong letters in the wrong order.
 */
const WHOLE =
  /[\u0590-\u109f\u1100-\u11ff\u1700-\u18af\u1900-\u1c7f\ua800-\uabff\ufb1d-\ufdff\ufe70-\ufefc\u{10800}-\u{11fff}\u{1e800}-\u{1efff}]/u;

/** What a reader takes for one character: flags, and signs with all that is put on them or joined to them. */
const LETTER =
  /[\u{1f1e6}-\u{1f1ff}]{2}|[^](?:[\p{M}\u{1f3fb}-\u{1f3ff}\u{e0020}-\u{e007f}]|\u200d[^])*/gu;

const WORD = /\s*\S+\s*/g;

/** Cuts a text into the pieces that can move on their own without harm to it. */
export function piecesOf(text: string): string[] {
  if (text === '') return [];
  if (WHOLE.test(text)) return [text];
  const isShort = [...text].length <= MOST_LETTERS;
  return text.match(isShort ? LETTER : WORD) ?? [text];
}
