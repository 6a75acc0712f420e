import { LIMITS } from '@/foundation/file-kinds/limits';

import { emphasized, escapeLineStart, escapeText, joinRuns } from './inline-markdown';

export interface WordLook {
  bold?: boolean;
  italic?: boolean;
  struck?: boolean;
}

const PLAIN: WordLook = {};

export const HARD_BREAK = '  \n';

function styled(text: string, { struck, italic, bold }: WordLook): string {
  let marked = text;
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
    const isSame = look.bold === this.look.bold && look.italic === this.look.italic && look.struck === this.look.struck;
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
    this.written += this.words.split('\n').map((line) => styled(escapeText(line), this.look)).join(HARD_BREAK);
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
