import type { Token } from 'marked';
import type { Fragment, Node } from 'prosemirror-model';
import { TableMap } from 'prosemirror-tables';

import { codeFence } from '@/foundation/code-fence';

import { firstThatReads } from './first-that-reads';
import { readInline, type Piece } from './inline';
import { readAlone, type Book, type Origin } from './read';
import { schema } from './schema';
import { patched, type Place } from './write-inline';

const { nodes } = schema;
const BETWEEN_BLOCKS = '\n\n';

/**
 * Writes a document as Markdown. A block that nobody has touched is written as it was read, to the letter; of one that
 * was changed only the change is written anew, as far as that can be.
 */
export function createWriter(book: Book) {
  /** What blocks came to that have changed since they were read. */
  const written = new WeakMap<Node, string>();

  const originOf = (node: Node): Origin | undefined => book.origins[node.attrs.origin as number];

  const isUntouched = (node: Node, origin = originOf(node)): origin is Origin =>
    origin !== undefined && (origin.node === node || origin.node.eq(node));

  function write(node: Node): string {
    const origin = originOf(node);
    if (isUntouched(node, origin)) return origin.raw;
    let text = written.get(node);
    if (text === undefined) {
      text = writeBlock(node, origin);
      written.set(node, text);
    }
    return text;
  }

  function writeBlock(node: Node, origin: Origin | undefined): string {
    switch (node.type) {
      case nodes.paragraph:
        return writeWords(node, origin, 'block', (words) => words);
      case nodes.heading:
        return writeWords(node, origin, 'heading', (words) => `${'#'.repeat(node.attrs.level as number)} ${words}`);
      case nodes.blockquote:
        return prefixed(writeAll(node.content), '> ', '> ');
      case nodes.bullet_list:
      case nodes.ordered_list:
        return writeList(node);
      case nodes.code_block:
        return withinOrigin(node, origin) ?? writeCode(node);
      case nodes.math_block:
        return withinOrigin(node, origin) ?? writeMath(node);
      case nodes.horizontal_rule:
        return '---';
      case nodes.table:
        return writeTable(node);
      default:
        return node.textContent;
    }
  }

  /** Code and formulas keep what stood around them. */
  function withinOrigin(node: Node, origin: Origin | undefined): string | undefined {
    const before = origin?.node.textContent;
    const start = before ? origin!.raw.indexOf(before) : -1;
    if (start < 0) return undefined;
    const source = origin!.raw.slice(0, start) + node.textContent + origin!.raw.slice(start + before!.length);
    const read = readAlone(source, '')?.node;
    return read?.type === node.type && read.textContent === node.textContent ? source : undefined;
  }

  function writeWords(node: Node, origin: Origin | undefined, place: Place, wrap: (words: string) => string): string {
    const shown = withoutLastBreaks(node.content);
    if (shown.size === 0) return place === 'heading' ? wrap('').trimEnd() : '';
    const isSameKind = (other: Node) => other.type === node.type && other.attrs.level === node.attrs.level;
    const read = (source: string, below = '') => {
      const found = readAlone(source, book.definitions + below)?.node;
      return found && isSameKind(found) ? found.content : null;
    };
    const known = origin && readAlone(origin.raw, book.definitions);
    const before = known && readInline(tokensOf(known.token));
    const words = before?.pieces.map(({ raw }) => raw).join('') ?? '';
    const start = origin?.raw.indexOf(words) ?? -1;
    const patch = function* (content: Fragment) {
      if (!before || !known || start < 0) return;
      for (const way of patched(before.pieces, before.content, content, place)) {
        const lines = isSameKind(known.node) ? origin.raw.slice(0, start) + way + origin.raw.slice(start + words.length) : wrap(way);
        // Blanks that have come to stand first, as after a split, would make a block of code.
        yield /^\s/.test(origin.raw) ? lines : lines.trimStart();
      }
    };
    return firstThatReads(shown, { place, read, before: origin?.raw ?? '', patch, wrap: (source) => wrap(source.trim()) });
  }

  /** Blocks with what lies between them: what was there before, as long as the same two meet. */
  function writeAll(content: Fragment, between = BETWEEN_BLOCKS): string {
    let text = '';
    let last: Node | null = null;
    content.forEach((node) => {
      const block = last && wouldGoOn(last, node) && !isStillBelow(last, node) ? writeCode(node.type.create({ ...node.attrs, fence: '```' }, node.content)) : write(node);
      // Markdown has no empty paragraphs.
      if (!block && node.type === nodes.paragraph) return;
      if (last) {
        const gap = gapBetween(last, node, between);
        text += gap === '\n' && last.type === nodes.paragraph && !canFollowWords(node, block) ? BETWEEN_BLOCKS : gap;
      }
      text += block;
      last = node;
    });
    return text;
  }

  const isStillBelow = (above: Node, below: Node) => originOf(above)?.next === below.attrs.origin && originOf(below) !== undefined;

  function gapBetween(above: Node, below: Node, between: string): string {
    const origin = originOf(above);
    const isSameKind = origin?.node.type === above.type && originOf(below)?.node.type === below.type;
    return isSameKind && isStillBelow(above, below) ? origin.gap : between;
  }

  function writeList(list: Node): string {
    const isOrdered = list.type === nodes.ordered_list;
    const marker = (list.attrs.marker as string | null) ?? (isOrdered ? '.' : '-');
    const start = isOrdered ? (list.attrs.start as number) : 0;
    const between = list.attrs.loose ? BETWEEN_BLOCKS : '\n';
    const [one, two] = beginnings(originOf(list)?.node);
    // Many write "1." before each item and leave the counting to others.
    const isCounted = !one?.count || one.count !== two?.count;
    let text = '';
    list.forEach((item, _offset, index) => {
      const count = isOrdered ? String(isCounted ? start + index : start) : '';
      const origin = originOf(item);
      if (index > 0) text += gapBetween(list.child(index - 1), item, between);
      text +=
        (isUntouched(item, origin) ? withMarker(origin.raw, count, marker) : null) ??
        writeItem(item, count + marker, (origin && beginningOf(origin.raw)) ?? one);
    });
    return text;
  }

  /** How the first items of a list began. */
  const beginnings = (list: Node | undefined) =>
    [0, 1].map((index) => {
      const item = list?.maybeChild(index);
      return item ? beginningOf(originOf(item)?.raw ?? '') : undefined;
    });

  function writeItem(item: Node, marker: string, { indent, space }: Beginning = { indent: '', space: ' ' }): string {
    const first = indent + marker + space;
    const isTask = item.attrs.checked !== null;
    const between = item.childCount === 2 && isList(item.child(1)) ? '\n' : BETWEEN_BLOCKS;
    const words = writeAll(item.content, between);
    const isMereBox = item.childCount > 1 && item.firstChild!.textContent.trim() === '';
    const box = isTask ? (item.attrs.checked ? '[x]' : '[ ]') + (isMereBox ? between : ' ') : '';
    const mere = !isTask && /^\[[ x]\](?:\s|$)/i.test(words) ? '\\' : '';
    return prefixed(box + mere + words, first, ' '.repeat(first.length)).trimEnd();
  }

  function writeTable(table: Node): string {
    const lines = columnsOf(table).map((cells, index) => {
      const row = table.child(index);
      const origin = originOf(row);
      const line = isUntouched(row, origin) ? origin.raw : writeRow(cells, origin);
      return index === 0 ? `${line}\n${dividerOf(cells, origin)}` : line;
    });
    return lines.join('\n');
  }

  function dividerOf(cells: Cells, origin: Origin | undefined): string {
    const signs = cells.map((cell) => {
      const align = cell?.attrs.align as string | null | undefined;
      return `${align === 'left' || align === 'center' ? ':' : '-'}-${align === 'right' || align === 'center' ? ':' : '-'}`;
    });
    const isSame = origin?.node.childCount === cells.length && origin.gap.includes('-');
    return isSame ? origin.gap.trim() : `| ${signs.join(' | ')} |`;
  }

  function writeRow(row: Cells, origin: Origin | undefined): string {
    const known = origin && cellsOf(origin.raw, origin.node.childCount);
    const cells = row.map((cell, index) => {
      if (!cell) return '';
      const before = origin?.node.maybeChild(index);
      const raw = known?.[index];
      return raw !== undefined && before?.eq(cell) ? raw : writeCell(cell.firstChild!, before?.firstChild ? raw : undefined);
    });
    return `| ${cells.join(' | ')} |`;
  }

  function writeCell({ content: shown }: Node, raw: string | undefined): string {
    if (shown.size === 0) return '';
    const cellsIn = (source: string, below = '') => {
      const table = readAlone(`| ${source} |\n| --- |`, book.definitions + below);
      return table?.token.type === 'table' ? (table.token as unknown as { header: { tokens: Token[] }[] }).header : [];
    };
    const read = (source: string, below?: string) => {
      const [cell, other] = cellsIn(source, below);
      return cell && !other ? readInline(cell.tokens).content : null;
    };
    const [before] = raw === undefined ? [] : cellsIn(raw);
    const patch = (content: Fragment) => {
      if (!before) return [];
      const { pieces, content: was } = readInline(before.tokens);
      return patched(withBars(pieces), was, content, 'cell');
    };
    return firstThatReads(shown, { place: 'cell', read, before: raw ?? '', patch, wrap: (source) => source.trim() });
  }

  return (doc: Node): string => book.lead + writeAll(doc.content) + book.tail;
}

type Cells = (Node | null)[];

/** The rows of a table with a place for each column. Markdown can't merge cells: the first place has all that one says. */
function columnsOf(table: Node): Cells[] {
  const cells = new Map<number, Node>();
  table.forEach((row, start) => row.forEach((cell, offset) => void cells.set(start + 1 + offset, cell)));
  const { map, width, height } = TableMap.get(table);
  const take = (place: number) => {
    const cell = cells.get(map[place]!) ?? null;
    cells.delete(map[place]!);
    return cell;
  };
  return Array.from({ length: height }, (_, row) => Array.from({ length: width }, (__, column) => take(row * width + column)));
}

const isList = ({ type }: Node) => type === nodes.bullet_list || type === nodes.ordered_list;

/** Code that is marked by its indent alone would go on a list, or other such code. */
const wouldGoOn = (above: Node, below: Node) =>
  below.type === nodes.code_block &&
  below.attrs.fence === '' &&
  (isList(above) || (above.type === nodes.code_block && above.attrs.fence === ''));

/** Right below words a number other than one, or the sign of an empty item, would be taken for a part of them. */
const canFollowWords = (node: Node, source: string) =>
  !isList(node) || ((node.type === nodes.bullet_list || node.attrs.start === 1) && !/^\s*(?:[-*+]|\d+[.)])\s*(?:\n|$)/.test(source));

/** Line breaks at the end of a block can't be written. */
function withoutLastBreaks(content: Fragment): Fragment {
  let end = content.size;
  for (let index = content.childCount - 1; index >= 0; index--) {
    const node = content.child(index);
    if (node.type !== nodes.hard_break && node.text?.trim() !== '') break;
    end -= node.nodeSize;
  }
  return content.cut(0, end);
}

const tokensOf = (token: Token) => (token.type === 'text' && !('tokens' in token && token.tokens) ? [token] : (token as { tokens?: Token[] }).tokens);

/** Bars in a cell are written with a sign before them. */
const withBars = (pieces: readonly Piece[]): Piece[] =>
  pieces.map((piece) => (piece.raw.includes('|') ? { raw: piece.raw.replace(/(?<!\\)\|/g, '\\|'), size: piece.size } : piece));

/** The sources of a row's cells; undefined when they can't be told apart. */
function cellsOf(line: string, count: number): string[] | undefined {
  const cells = line.trim().replace(/^\|/, '').replace(/(?<!\\)\|$/, '').split(/(?<!\\)\|/);
  return cells.length === count ? cells.map((cell) => cell.trim()) : undefined;
}

const prefixed = (text: string, first: string, rest: string) =>
  text
    .split('\n')
    .map((line, index) => (index === 0 ? first + line : line ? rest + line : rest.trimEnd()))
    .join('\n');

interface Beginning {
  indent: string;
  /** Of a numbered item. */
  count?: string;
  marker?: string;
  space: string;
}

function beginningOf(item: string): Beginning | undefined {
  const [, indent = '', count, marker, space = ''] = /^(\s*)(\d+)?([-*+.)])( {1,4}(?=\S))?/.exec(item) ?? [];
  return marker ? { indent, count, marker, space: space || ' ' } : undefined;
}

/** An untouched item in a list that may count or be marked in another way now; null when it must be written anew. */
function withMarker(item: string, count: string, marker: string): string | null {
  const began = beginningOf(item);
  if (began?.marker !== marker || Boolean(began.count) !== Boolean(count)) return null;
  const { indent, count: before = '' } = began;
  if (Number(before) === Number(count)) return item;
  // With more digits the words of further lines would stand elsewhere.
  if (before.length !== count.length && item.includes('\n')) return null;
  return indent + count + item.slice(indent.length + before.length);
}

/** A blank line would end the formula, and some lines would begin a block of their own. */
function writeMath(node: Node): string {
  const text = node.textContent.trim();
  if (!text) return '$$$$';
  const lines = text.replace(/\n\s*\n/g, '\n');
  for (const source of [`$$\n${lines}\n$$`, `$$${lines.replaceAll('\n', ' ')}$$`]) {
    const read = readAlone(source, '')?.node;
    if (read?.type === node.type && read.textContent === source.slice(2, -2).trim()) return source;
  }
  return writeCode(nodes.code_block!.create({ language: 'latex' }, node.content));
}

function writeCode({ attrs, textContent: text }: Node): string {
  const { fence, language } = attrs as { fence: string; language: string };
  // An empty line at either end would be lost without fences.
  if (!fence && !/^\n|\n$/.test(text)) return text.replace(/^(?=.)/gm, '    ');
  const isWave = fence.startsWith('~');
  const signs = isWave ? (text.includes(fence) ? `${fence}~` : fence) : codeFence(text, fence.length || undefined);
  return `${signs}${language}\n${text}${text ? '\n' : ''}${signs}`;
}
