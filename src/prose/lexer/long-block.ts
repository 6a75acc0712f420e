import type { Token, Tokens } from 'marked';

import { beginsMarkdown, fenceAfter } from '@/foundation/fences';

import { isTableLine } from './tail';

/**
 * A list, table or code block is one block for as long as it grows, and lexing it whole with each new word would cost
 * more and more. So its finished lines are left out of the source, a line or two stand in for them, and what they gave
 * before is put back into the new token.
 */
export type Left = LeftCode | LeftRows | LeftItems;

interface LeftLines {
  /** The lines that are left out of the token's `raw`. */
  raw: string;
  /** How many lines stand in for them. */
  standIns: number;
}

interface LeftCode extends LeftLines {
  type: 'code';
  text: string;
}

interface LeftRows extends LeftLines {
  type: 'table';
  rows: Tokens.TableCell[][];
}

interface LeftItems extends LeftLines {
  type: 'list';
  start: Tokens.List['start'];
  loose: boolean;
  items: Tokens.ListItem[];
  /** What is left out of the next item. */
  next?: LeftBlocks;
}

interface LeftBlocks extends LeftLines {
  item: Tokens.ListItem;
  text: string;
  blocks: Token[];
  /** What is left out of the next block. */
  next?: Left;
}

/** A shorter source: it begins with the stand-ins, and goes on with the line number `from` of the one before it. */
interface Shorter<L = Left> {
  left: L;
  standIns: string[];
  from: number;
}

export function lineOffset(text: string, line: number): number {
  let offset = 0;
  for (; line > 0 && offset < text.length; line--) offset = text.indexOf('\n', offset) + 1 || text.length;
  return offset;
}

const firstLines = (text: string, count: number) => text.slice(0, lineOffset(text, count));

/** A text of the shorter source with the left out lines in place of their stand-ins. */
const whole = (short: string, left: string | undefined, standIns = 0) =>
  left === undefined ? short : left + short.slice(lineOffset(short, standIns));

const hasGap = (blocks: readonly Token[]) => blocks.some(({ type, raw }) => type === 'space' && /\n.*\n/.test(raw));

/** The blocks of an item as they are in a list with blank lines between its parts. */
function spaced(blocks: readonly Token[]): Token[] {
  const spacedOut = blocks.map((token) => (token.type === 'text' ? { ...token, type: 'paragraph' } : token));
  const [box, words, ...rest] = spacedOut;
  if (box?.type !== 'checkbox' || words?.type !== 'paragraph') return spacedOut;
  const tokens = [box, ...(words.tokens ?? [])];
  return [{ ...words, raw: box.raw + words.raw, text: box.raw + words.text, tokens }, ...rest];
}

const loosened = (item: Tokens.ListItem) => (item.loose ? item : { ...item, loose: true, tokens: spaced(item.tokens) });

/** Puts back what is left out; undefined when the shorter source has become another kind of block. */
export function restore(token: Token, left: Left | undefined): Token | undefined {
  if (!left) return token;
  const raw = whole(token.raw, left.raw, left.standIns);
  if (token.type === 'code' && left.type === 'code') return { ...token, raw, text: left.text + token.text };
  if (token.type === 'table' && left.type === 'table') return { ...token, raw, rows: left.rows.concat(token.rows) };
  if (token.type !== 'list' || left.type !== 'list') return undefined;

  const list = token as Tokens.List;
  const items = restoreItems(list.items, left);
  const loose = left.loose || list.loose;
  return items && { ...list, start: left.start, raw, loose, items: loose ? items.map(loosened) : items };
}

function restoreItems([first, ...rest]: Tokens.ListItem[], left: LeftItems | undefined) {
  const next = first && restoreItem(first, left?.next);
  return next && [...(left?.items ?? []), next, ...rest];
}

function restoreItem(item: Tokens.ListItem, left: LeftBlocks | undefined): Tokens.ListItem | undefined {
  const tokens = restoreBlocks(item.tokens, left);
  if (!left || !tokens) return tokens && item;
  const [raw, text] = [whole(item.raw, left.raw, left.standIns), whole(item.text, left.text, left.standIns)];
  return { ...left.item, loose: item.loose, raw, text, tokens: item.loose ? spaced(tokens) : tokens };
}

function restoreBlocks(blocks: Token[], left: LeftBlocks | undefined): Token[] | undefined {
  if (!left) return blocks;
  const [, first, ...rest] = blocks;
  const next = first && restore(first, left.next);
  return next && [...left.blocks, next, ...rest];
}

/** The last part that begins no later than in `line`, and the line that it begins in. */
function partAt(parts: readonly Token[], line: number) {
  let found = { index: 0, start: 0 };
  let start = 0;
  for (let index = 0; index < parts.length && start <= line; index++) {
    const { type, raw } = parts[index]!;
    if (type !== 'space') found = { index, start };
    start += raw.split('\n').length - 1;
  }
  return found;
}

/**
 * Leaves out more of a block, or undefined when there is no more to leave out. `lines` are those of its source, of which
 * those from `keep` on stay; `left` is what is left out already.
 */
export function shorten(block: Token, left: Left | undefined, lines: string[], keep: number): Shorter | undefined {
  switch (block.type) {
    case 'code':
      return shortenCode(block as Tokens.Code, left as LeftCode | undefined, lines, keep);
    case 'table':
      return shortenTable(block as Tokens.Table, left as LeftRows | undefined, lines, keep);
    case 'list':
      return shortenList(block as Tokens.List, left as LeftItems | undefined, lines, keep);
    default:
      return undefined;
  }
}

/** Code within Markdown that is shown as code stays until it ends, as its end is told by its beginning. */
function withoutOpenFence(lines: readonly string[], from: number): number {
  if (!beginsMarkdown(lines[0]!)) return from;
  let [open, since] = ['', from];
  for (let line = 0; line < from; line++) {
    const before = open;
    open = fenceAfter(lines[line]!, before);
    if (open.length > before.length) since = line;
  }
  return /\s\S/.test(open) ? since : from;
}

function shortenCode(
  code: Tokens.Code,
  left: LeftCode | undefined,
  lines: string[],
  keep: number,
): Shorter | undefined {
  let from = keep;
  while (from > 1 && isTableLine(lines[from - 1]!, true)) from--;
  from = withoutOpenFence(lines, from);
  if (from < 2 || code.codeBlockStyle === 'indented') return undefined;
  const raw = whole(firstLines(code.raw, from), left?.raw, 1);
  const text = (left?.text ?? '') + firstLines(code.text, from - 1);
  return { from, standIns: lines.slice(0, 1), left: { type: 'code', raw, standIns: 1, text } };
}

function shortenTable(table: Tokens.Table, left: LeftRows | undefined, lines: string[], keep: number) {
  const isLed = isTableLine(lines[0]!, false);
  if (keep < 3 || lines.slice(0, keep).some((line) => isTableLine(line, false) !== isLed)) return undefined;
  const raw = whole(firstLines(table.raw, keep), left?.raw, 2);
  const rows = (left?.rows ?? []).concat(table.rows.slice(0, keep - 2));
  return { from: keep, standIns: lines.slice(0, 2), left: { type: 'table' as const, raw, standIns: 2, rows } };
}

function shortenList(list: Tokens.List, left: LeftItems | undefined, lines: string[], keep: number) {
  const { index, start } = partAt(list.items, keep);
  const isNext = index === 0;
  const inner = shortenItem(list.items[index]!, isNext ? left?.next : undefined, lines.slice(start), keep - start);
  const done = list.items.slice(0, index);
  const loose =
    !!left?.loose || !!inner?.loose || done.some(({ raw, tokens }) => /\n[ \t]*\n$/.test(raw) || hasGap(tokens));
  // A gap further on may go again with the words after it, when those are held back.
  if ((isNext && !inner) || (list.loose && !loose)) return undefined;

  const from = start + (inner?.from ?? 0);
  const standIns = inner?.standIns ?? [];
  return {
    from,
    standIns,
    left: {
      type: 'list' as const,
      raw: whole(firstLines(list.raw, from), left?.raw, left?.standIns),
      standIns: standIns.length,
      start: left ? left.start : list.start,
      loose,
      items: isNext ? (left?.items ?? []) : (restoreItems(done, left) ?? []),
      next: inner?.left,
    },
  };
}

/** Keeps the marker of the item, with an empty heading in place of its finished blocks. */
function shortenItem(
  item: Tokens.ListItem,
  left: LeftBlocks | undefined,
  lines: string[],
  keep: number,
): (Shorter<LeftBlocks> & { loose: boolean }) | undefined {
  const marker = /^( *(?:[-*+]|\d{1,9}[.)]))( {1,4}(?=\S)|$)/.exec(lines[0]!);
  const { index, start } = partAt(item.tokens, keep);
  if (start === 0 || !marker) return undefined;
  const isNext = left !== undefined && index === 1;
  const inner = shorten(item.tokens[index]!, isNext ? left.next : undefined, lines.slice(start), keep - start);
  if (isNext && !inner) return undefined;

  const from = start + (inner?.from ?? 0);
  const standIns = [`${marker[1]}${marker[2] || ' '}#`, ...(inner?.standIns ?? [])];
  const done = item.tokens.slice(0, index);
  return {
    from,
    standIns,
    loose: hasGap(done),
    left: {
      item: left?.item ?? item,
      raw: whole(firstLines(item.raw, from), left?.raw, left?.standIns),
      text: whole(firstLines(item.text, from), left?.text, left?.standIns),
      standIns: standIns.length,
      blocks: isNext ? left.blocks : (restoreBlocks(done, left) ?? []),
      next: inner?.left,
    },
  };
}
