import { codeFence } from '@/foundation/code-fence';
import { formatSize } from '@/foundation/file-kinds/format-size';
import { FileProblem, LIMITS } from '@/foundation/file-kinds/limits';

import type { ArchiveMember, Sheet } from './contents';
import { escapeLineStart, escapeText } from './inline-markdown';
import { oneLine } from './styled-words';

/** Text as a block of code, whatever it holds. */
export function fenced(text: string, language = ''): string {
  const fence = codeFence(text);
  return `${fence}${language}\n${text.replace(/(?<![\r\n])[\r\n]+$/, '')}\n${fence}`;
}

/** On one line. */
export const flat = (text: string) => oneLine(text).trim();

/** All of a heading is bold already. Signs at its end would count as a frame around it. */
export const heading = (level: number, text: string) =>
  `${'#'.repeat(Math.min(level, 6))} ${flat(text.replace(/(`[^`]*`)|\*\*/g, '$1')).replace(/(\s)(#+)$/, '$1\\$2')}`;

export interface ListLine {
  /** How deep the item stands in other lists. */
  depth: number;
  numbered: boolean;
  /** Where the item doesn't simply follow the one before it. */
  number?: number;
  /** Another paragraph of the item before it. */
  goesOn?: boolean;
  /** Markdown. */
  text: string;
}

const DEEPEST = 6;

interface Mark {
  indent: string;
  /** Of a numbered item. */
  number?: number;
  /** After the number. Another one begins another list. */
  sign: string;
}

function markAfter(before: Mark | undefined, indent: string, { numbered, number }: ListLine): Mark {
  if (!numbered) return { indent, sign: '-' };
  if (before?.number === undefined) return { indent, number: number ?? 1, sign: '.' };
  const next = before.number + 1;
  const isNext = number === undefined || number === next;
  return { indent, number: number ?? next, sign: isNext ? before.sign : before.sign === '.' ? ')' : '.' };
}

/** Where the words of an item begin, or at least so far in. */
const within = ({ indent, number }: Mark, least = 0) => indent + ' '.repeat(Math.max(least, `${number ?? ''}. `.length));

/** A list begins at its edge, and no item is more than one step deeper than the one before it. */
export function list(lines: readonly ListLine[]): string {
  /** Of the last item, and of those around it. */
  const marks: Mark[] = [];
  return lines
    .map((line) => {
      const depth = Math.min(Math.max(line.depth, 0), marks.length, DEEPEST);
      const words = escapeLineStart(flat(line.text));
      if (line.goesOn && marks.length > 0) {
        marks.length = Math.min(depth + 1, marks.length);
        return `\n${within(marks.at(-1)!)}${words}`;
      }
      const mark = markAfter(marks[depth], depth > 0 ? within(marks[depth - 1]!, 4) : '', line);
      marks.length = depth;
      marks.push(mark);
      return `${mark.indent}${mark.number ?? ''}${mark.sign} ${words}`;
    })
    .join('\n');
}

/** Items that follow each other are one list, though empty blocks may stand between them. */
export function* withLists(pieces: Iterable<string | ListLine>): Generator<string, void> {
  let items: ListLine[] = [];
  for (const piece of pieces) {
    const isItem = typeof piece !== 'string' && !(piece.goesOn && items.length === 0);
    if (isItem) items.push(piece);
    if (isItem || piece === '') {
      yield '';
      continue;
    }
    if (items.length > 0) yield list(items);
    items = [];
    yield typeof piece === 'string' ? piece : escapeLineStart(flat(piece.text));
  }
  if (items.length > 0) yield list(items);
}

/** A cell that is Markdown already, without the mark of a heading in it. */
export const cellOf = (blocks: readonly string[]) =>
  flat(blocks.filter((block) => block.trim() !== '').map((block) => block.replace(/^#{1,6} /, '')).join(' ')).replaceAll('|', '\\|');

export const escapeCell = (text: string) => escapeText(flat(text)).replaceAll('|', '\\|');

/** The first row is the header. Cells are Markdown. */
export function table(rows: readonly (readonly string[])[]): string {
  const columns = Math.max(0, ...rows.map(({ length }) => length));
  if (columns === 0) return '';
  // One long row makes all others as long.
  if (columns * rows.length > LIMITS.pageText) throw new FileProblem('too-large', 'A table has too many cells.');
  const line = (cells: readonly string[]) => `| ${Array.from({ length: columns }, (_, column) => cells[column] ?? '').join(' | ')} |`;
  const [header = [], ...others] = rows;
  return [line(header), line(Array.from({ length: columns }, () => '---')), ...others.map(line)].join('\n');
}

/** Cells are plain text. */
export const rowsMarkdown = (rows: readonly (readonly string[])[]) => table(rows.map((row) => row.map(escapeCell)));

/** `most` counts the rows under the header. */
export function sheetsMarkdown(sheets: readonly Sheet[], most: number): { markdown: string; clipped: boolean } {
  const blocks = sheets.flatMap(({ name, rows }) => [
    ...(sheets.length > 1 ? [`## ${escapeText(name)}`] : []),
    rows.length > 0 ? rowsMarkdown(rows.slice(0, most + 1)) : '*Empty*',
  ]);
  const clipped = sheets.some(({ rows, more }) => more || rows.length > most + 1);
  return { markdown: blocks.join('\n\n'), clipped };
}

export function archiveMarkdown(members: readonly ArchiveMember[]): string {
  const files = members.filter(({ directory }) => !directory);
  return files.length > 0 ? rowsMarkdown([['File', 'Size'], ...files.map(({ path, size }) => [path, formatSize(size)])]) : '';
}
