/**
 * Where strong and leaning words begin and end, while the text around them is still being changed. These signs stand
 * in no text.
 */
export const STRONG = ['\ufdd0', '\ufdd1'] as const;
export const LEANING = ['\ufdd2', '\ufdd3'] as const;

const STARS: Record<string, string> = { [STRONG[0]]: '**', [LEANING[0]]: '*' };
const OPENER_OF: Record<string, string> = { [STRONG[1]]: STRONG[0], [LEANING[1]]: LEANING[0] };

/** What begins a block within a line: list rows, headings, quotes. */
const BLOCK_MARK = String.raw`(?:[-*+]|\d+[.)]|#{1,6}|>)[ \t]`;
/** Marks, and beyond which no stars reach: the ends of blocks, fenced code and the tags of small print. */
const PIECES = new RegExp(String.raw`([\ufdd0-\ufdd3]|\ufdd5\d+;|</?sub>|\n[ \t]*\n\s*|\n(?=[ \t]*${BLOCK_MARK}))`);
const APART = /^(?:\ufdd5\d+;|<\/?sub>)$/;
const BLOCK_START = new RegExp(String.raw`^(?:[ \t]*${BLOCK_MARK}+)*(?:\[[ xX]\][ \t]+)?`);

/** Too narrow to be seen, and yet a blank: with it, stars between a letter and punctuation are read as stars. */
const HAIR_SPACE = '\u200a';
const isLetter = (sign: string) => /[\p{L}\p{N}]/u.test(sign);

/** Stars that the text had already, which would run together with new ones. */
const OPENING_STARS = /^\*+[^\s*]/;
const CLOSING_STARS = /[^\s*]\*+$/;

/** Writes the marks as stars so that Markdown reads them as such: close to the words, within one block, around some. */
export function writeStars(text: string): string {
  if (!/[\ufdd0-\ufdd3]/.test(text)) return text;
  const written: string[] = [];
  /** Not written yet, as blanks at the inner edge go outside the stars. */
  let blanks = '';
  /** The last sign that is no star. */
  let last = '';
  let endsInStars = false;
  let atBlockStart = true;
  let justClosed = false;
  /** The marks that are open. The first ones have their stars already. */
  let open: string[] = [];
  let starred = 0;
  /** Strong words within strong ones look no different. */
  const doubled: string[] = [];

  const closeFrom = (place: number) => {
    if (starred <= place) return;
    for (const mark of open.slice(place, starred).reverse()) written.push(STARS[mark]!);
    starred = place;
    justClosed = true;
  };

  const write = (words: string) => {
    const stars = open.slice(starred).map((mark) => STARS[mark]);
    const first = [...words.slice(0, 2)][0]!;
    const isUnread = justClosed
      ? stars.length > 0 || (isLetter(first) && !isLetter(last)) || OPENING_STARS.test(words)
      : stars.length > 0 && ((isLetter(last) && !isLetter(first)) || endsInStars);
    written.push(blanks || (isUnread ? HAIR_SPACE : ''), ...(stars as string[]), words);
    blanks = '';
    last = [...words.slice(-2)].at(-1)!;
    endsInStars = CLOSING_STARS.test(words.slice(-4));
    starred = open.length;
    justClosed = false;
    atBlockStart = false;
  };

  for (const piece of text.split(PIECES)) {
    const opener = OPENER_OF[piece];
    if (STARS[piece]) {
      if (open.includes(piece)) doubled.push(piece);
      else open.push(piece);
    } else if (opener) {
      const double = doubled.lastIndexOf(opener);
      const place = open.indexOf(opener);
      if (double >= 0) doubled.splice(double, 1);
      else if (place >= 0) {
        closeFrom(place);
        open = open.filter((mark) => mark !== opener);
      }
    } else if (piece.startsWith('\n') && !piece.trim()) {
      closeFrom(0);
      blanks += piece;
      atBlockStart = true;
    } else if (APART.test(piece)) {
      closeFrom(0);
      written.push(blanks, piece);
      blanks = '';
      last = '';
      justClosed = false;
    } else {
      const start = atBlockStart ? BLOCK_START.exec(piece)![0] : '';
      if (start) {
        written.push(blanks, start);
        blanks = '';
        justClosed = false;
        last = '';
      }
      const words = piece.slice(start.length);
      const trimmed = words.trim();
      const before = trimmed ? words.indexOf(trimmed) : words.length;
      blanks += words.slice(0, before);
      if (!trimmed) continue;
      write(trimmed);
      blanks = words.slice(before + trimmed.length);
    }
  }
  closeFrom(0);
  return written.join('') + blanks;
}
