/** What a reader takes for one character: flags, and signs with all that is put on them or joined to them. */
const LETTER =
  /[\u{1f1e6}-\u{1f1ff}]{2}|[^](?:[\p{M}\u{1f3fb}-\u{1f3ff}\u{e0020}-\u{e007f}]|\u200d[^])*/gu;

export const lettersOf = (text: string): string[] => text.match(LETTER) ?? [];
