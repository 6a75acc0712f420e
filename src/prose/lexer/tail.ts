import type { Token, Tokens } from 'marked';

/** May still become a list item, a rule, a fence or a table: "-", "---", "1.", "|". */
const MARKER_LINE = /^ {0,3}(?:[-=_*+~`|:]+|\d{1,9}[.)]?) *$/;

export const isTableLine = (line: string) => /^ {0,3}\|/.test(line);
const DELIMITER_ROW = /^ {0,3}\|? *:?-+:? *(?:\| *:?-+:? *)*\|? *$/;

/** Where the line begins that ends at `end`. */
const lineStart = (text: string, end = text.length) => (end > 0 ? text.lastIndexOf('\n', end - 1) + 1 : 0);

export const endsOnMarker = (text: string) => MARKER_LINE.test(text.slice(lineStart(text)));

/** Leaves out the end of a growing text while it can't be told yet what it will be. */
export function holdBack(text: string): string {
  const kept = endsOnMarker(text) ? text.slice(0, lineStart(text)) : text;

  // A table shows once its second row tells that it is one.
  let table = kept.length;
  let [first, second] = ['', ''];
  while (table > 0) {
    const end = kept.endsWith('\n', table) ? table - 1 : table;
    const start = lineStart(kept, end);
    const line = kept.slice(start, end);
    if (!isTableLine(line)) break;
    [first, second] = [line, first];
    table = start;
  }
  return DELIMITER_ROW.test(second) ? kept : kept.slice(0, table);
}

/** The innermost block at the end of a text. */
function lastLeaf(tokens: readonly Token[]): Token | undefined {
  const last = tokens.findLast((token) => token.type !== 'space');
  if (last?.type === 'list') return lastLeaf((last as Tokens.List).items.at(-1)?.tokens ?? []);
  return last?.type === 'blockquote' ? lastLeaf(last.tokens ?? []) : last;
}

/** Where the words begin that what comes next may still belong to; marks before them are as they will stay. */
function openWords(text: string, tokens: readonly Token[]): number {
  const leaf = lastLeaf(tokens);
  switch (leaf?.type) {
    case 'heading':
      return lineStart(text);
    case 'table':
      return text.length - (text.slice(lineStart(text)).split(/(?<!\\)\|/).at(-1)?.length ?? 0);
    case 'paragraph':
    case 'text': {
      if (/\n[ \t]*\n$/.test(text)) return text.length;
      const lines = leaf.raw.trimEnd().split('\n');
      return lines.reduce((end) => lineStart(text, end) - 1, text.trimEnd().length) + 1;
    }
    default:
      return text.length;
  }
}

const count = (text: string, mark: string) => text.split(mark).length - 1;

/** Closes a mark that has words after it, and takes away one that has none yet. */
function close(text: string, mark: string): string {
  const at = text.lastIndexOf(mark);
  return text.slice(at + mark.length).trim() ? text.trimEnd() + mark : text.slice(0, at).trimEnd();
}

/**
 * Closes the code, bold and struck words that are still being written, so that their marks never show. `tokens` are
 * those of the text.
 */
export function mendTail(text: string, tokens: readonly Token[]): string {
  const from = openWords(text, tokens);
  const open = text.slice(from);
  const ticks = open.match(/(?<!`)`(?!`)/g)?.length ?? 0;
  const spanned = ticks % 2 ? close(open, '`') : open;

  const words = spanned.replace(/`[^`]*`/g, ' ');
  const marks = ['**', '~~'].filter((mark) => count(words, mark) % 2);
  marks.sort((a, b) => spanned.lastIndexOf(b) - spanned.lastIndexOf(a));
  return text.slice(0, from) + marks.reduce(close, spanned);
}
