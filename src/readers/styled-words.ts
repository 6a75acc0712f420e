import { LIMITS } from '@/foundation/file-kinds/limits';
import { shiftedSigns, type Shift } from '@/foundation/raised-signs';

import { emphasized, escapeLineStart, escapeText, joinRuns } from './inline-markdown';

export interface WordLook {
  bold?: boolean;
  italic?: boolean;
  struck?: boolean;
  shift?: Shift;
}

const PLAIN: WordLook = {};

/** As office programs name it. */
export const SHIFTS: ReadonlyMap<string | undefined, Shift> = new Map([
  ['superscript', 'sup'],
  ['subscript', 'sub'],
]);

export const HARD_BREAK = '  \n';

function styled(text: string, { struck, italic, bold, shift }: WordLook): string {
  let marked = escapeText(shift ? shiftedSigns(shift, text) : text);
  if (struck) marked = emphasized(marked, '~~');
  if (italic) marked = emphasized(marked, '*');
  if (bold) marked = emphasized(marked, '**');
  return marked;
}

/**
 * Makes one text of the runs in which office programs keep a paragraph. They cut it anywhere, so runs that look alike are
 * written as one: an address in two runs stays one link.
 */
export class StyledWords {
  private written = '';
  private words = '';
  private look = PLAIN;

  /** Plain text. A line feed is a line's end. */
  add(text: string, look = PLAIN) {
    const { bold, italic, struck, shift } = this.look;
    const isSame = look.bold === bold && look.italic === italic && look.struck === struck && look.shift === shift;
    if (!isSame) {
      this.flush();
      this.look = look;
    }
    this.words += text;
  }

  /** Markdown, such as a link or a picture. */
  addMarkdown(markdown: string) {
    if (!markdown) return;
    this.flush();
    this.written += markdown;
  }

  private flush() {
    if (!this.words) return;
    // Marks don't reach over an empty line.
    this.written += this.words.split('\n').map((line) => styled(line, this.look)).join(HARD_BREAK);
    this.words = '';
  }

  get markdown(): string {
    this.flush();
    // No page takes so much, however it looks.
    if (this.written.length > LIMITS.pageText) return this.written;
    return this.written.split(HARD_BREAK).map(joinRuns).join(HARD_BREAK);
  }
}

/** What a file's writer broke or set in for its own sake is one blank. */
export const oneLine = (text: string) => text.replace(/(?<!\s)\s*[\r\n]\s*/g, ' ');

/** A paragraph whose lines mean nothing but their words. */
export const plainParagraph = (markdown: string) => markdown.split(HARD_BREAK).map(escapeLineStart).join(HARD_BREAK);
