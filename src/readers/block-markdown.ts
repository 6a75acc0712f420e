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
  /** Markdown. */
  text: string;
}

const DEEPEST = 6;

/** A list begins at its edge, and no item is more than one step deeper than the one before it. `first` is its first number. */
export function list(lines: readonly ListLine[], first = 1): string {
  let last = -1;
  return lines
    .map(({ depth, numbered, text }, index) => {
      last = Math.min(Math.max(depth, 0), last + 1, DEEPEST);
      return `${'    '.repeat(last)}${numbered ? `${index === 0 ? first : 1}.` : '-'} ${escapeLineStart(flat(text))}`;
    })
    .join('\n');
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
