import type { Piece } from './same-pieces';

/** A paragraph, a heading, an item of a list, a table, or code with all of its lines. */
export interface Block extends Piece {
  kind: 'text' | 'heading' | 'item' | 'code';
  /** The blank lines before it, and after what kind of block they stood. */
  gap: string;
  after: Block['kind'] | null;
}

export type Blocks = readonly Block[];

const FENCE = /^\s*(`{3,}(?=[^`]*$)|~{3,})/;
const ITEM = /^\s*([-*+]|\d{1,9}[.)])(\s|$)/;
const HEADING = /^ {0,3}#{1,6}(\s|$)/;

/** Blanks at the end of a block count as room behind it. */
export function blocksOf(text: string): Block[] {
  const blocks: Block[] = [];
  /** Where the last block ends, and whether another line of words belongs to it. */
  let end = 0;
  let isOpen = false;
  /** What ends the code that was begun. */
  let fence = '';
  let at = 0;
  for (const line of text.split('\n')) {
    const lineEnd = at + line.trimEnd().length;
    const last = blocks.at(-1);
    const mark = FENCE.exec(line)?.[1] ?? '';
    if (line.trim() === '') isOpen = false;
    else if (last && fence) {
      last.text += text.slice(end, lineEnd);
      end = lineEnd;
      if (mark.startsWith(fence) && line.trim() === mark) fence = '';
    } else {
      const kind = mark ? 'code' : ITEM.test(line) ? 'item' : HEADING.test(line) ? 'heading' : 'text';
      if (last && isOpen && kind === 'text') last.text += text.slice(end, lineEnd);
      else blocks.push({ text: text.slice(at, lineEnd), kind, gap: text.slice(end, at), after: last?.kind ?? null });
      end = lineEnd;
      isOpen = kind === 'text' || kind === 'item';
      fence = mark;
    }
    at += line.length + 1;
  }
  return blocks;
}

/** The blanks at the end of a text, which belong to no block. */
export const endOf = (text: string) => text.slice(text.trimEnd().length);

/** The text of blocks. Keeps the room between them as it was, unless another neighbour would take a block for a part of itself. */
export function written(blocks: Blocks, end: string): string {
  const parts = blocks.map(({ text, gap, after }, place) => {
    const before = blocks[place - 1]?.kind ?? null;
    if (before === after) return gap + text;
    return before === null ? text : (/\n\s*\n/.test(gap) ? gap : '\n\n') + text;
  });
  return parts.join('') + end;
}
