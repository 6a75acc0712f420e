import type { Token, Tokens } from 'marked';

import { definesLinks, lex } from './lex';
import { holdBack, isTableLine } from './tail';

/**
 * A list, table or code block is one block for as long as it grows, and lexing it whole with each new word would cost
 * more and more. So its finished lines are left out of the source, a line or two stand in for them, and what they gave
 * before is put back into the new token.
 */
interface Shortening<T = Token> {
  /** How many lines are left out, from the first one on. */
  count: number;
  standIns: string[];
  /** Makes the token of the whole from that of the shorter source; undefined when that is of another kind by now. */
  restore(short: T): T | undefined;
}

/** Shorter sources than this cost less than shortening them. */
const LONG = 400;

function lineOffset(text: string, line: number): number {
  let offset = 0;
  for (; line > 0 && offset < text.length; line--) offset = text.indexOf('\n', offset) + 1 || text.length;
  return offset;
}

const firstLines = (text: string, count: number) => text.slice(0, lineOffset(text, count));

/** Changes the text of the shorter source back: its first lines stand in for those of the whole. */
function restorer(whole: string, count: number, standIns: number) {
  const left = firstLines(whole, count);
  return (short: string) => left + short.slice(lineOffset(short, standIns));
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

function shortenCode(code: Tokens.Code, lines: string[], keep: number): Shortening | undefined {
  let count = keep;
  while (count > 1 && isTableLine(lines[count - 1]!)) count--;
  if (count < 2 || code.codeBlockStyle === 'indented') return undefined;
  const raw = restorer(code.raw, count, 1);
  const text = firstLines(code.text, count - 1);
  return {
    count,
    standIns: lines.slice(0, 1),
    restore: (short) => (short.type === 'code' ? { ...short, raw: raw(short.raw), text: text + short.text } : undefined),
  };
}

function shortenTable(table: Tokens.Table, lines: string[], keep: number): Shortening | undefined {
  if (keep < 3 || lines.some((line, index) => index < keep && isTableLine(line) !== isTableLine(lines[0]!)))
    return undefined;
  const raw = restorer(table.raw, keep, 2);
  const rows = table.rows.slice(0, keep - 2);
  return {
    count: keep,
    standIns: lines.slice(0, 2),
    restore: (short) =>
      short.type === 'table' ? { ...short, raw: raw(short.raw), rows: rows.concat(short.rows) } : undefined,
  };
}

const hasGap = (blocks: readonly Token[]) => blocks.some(({ type, raw }) => type === 'space' && /\n.*\n/.test(raw));

/** The blocks of an item as they are in a list with blank lines between its parts. */
function spaced(blocks: readonly Token[]): Token[] {
  const [box, words, ...rest] = blocks.map((token) => (token.type === 'text' ? { ...token, type: 'paragraph' } : token));
  if (box?.type !== 'checkbox' || words?.type !== 'paragraph') return [box, words, ...rest].filter((token) => !!token);
  const tokens = [box, ...(words.tokens ?? [])];
  return [{ ...words, raw: box.raw + words.raw, text: box.raw + words.text, tokens }, ...rest];
}

const loosened = (item: Tokens.ListItem) =>
  item.loose ? item : { ...item, loose: true, tokens: spaced(item.tokens) };

function shortenList(list: Tokens.List, lines: string[], keep: number): Shortening | undefined {
  const { index, start } = partAt(list.items, keep);
  const inner = shortenItem(list.items[index]!, lines.slice(start), keep - start);
  if (index === 0 && !inner) return undefined;
  const count = start + (inner?.count ?? 0);
  const standIns = inner?.standIns ?? [];
  const raw = restorer(list.raw, count, standIns.length);
  const done = list.items.slice(0, index);
  const isLoose = !!inner?.isLoose || done.some(({ raw, tokens }) => /\n[ \t]*\n$/.test(raw) || hasGap(tokens));
  // A gap further on may go again with the words after it, when those are held back.
  if (list.loose && !isLoose) return undefined;
  return {
    count,
    standIns,
    restore: (short) => {
      if (short.type !== 'list') return undefined;
      const [first, ...rest] = (short as Tokens.List).items;
      const open = first && inner ? inner.restore(first) : first;
      if (!open) return undefined;
      const loose = list.loose || short.loose;
      const items = [...done, open, ...rest];
      return { ...list, raw: raw(short.raw), loose, items: loose ? items.map(loosened) : items };
    },
  };
}

/** Keeps the item's marker, with an empty heading in place of its finished blocks. */
function shortenItem(item: Tokens.ListItem, lines: string[], keep: number): (Shortening<Tokens.ListItem> & { isLoose: boolean }) | undefined {
  const { index, start } = partAt(item.tokens, keep);
  const marker = /^ *(?:[-*+]|\d{1,9}[.)])(?: {1,4}(?=\S)|$)/.exec(lines[0]!)?.[0];
  if (start === 0 || !marker) return undefined;
  const inner = shorten(item.tokens[index]!, lines.slice(start), keep - start);
  const count = start + (inner?.count ?? 0);
  const standIns = [`${marker.trimEnd()}${marker.slice(marker.trimEnd().length) || ' '}#`, ...(inner?.standIns ?? [])];
  const raw = restorer(item.raw, count, standIns.length);
  const text = restorer(item.text, count, standIns.length);
  const done = item.tokens.slice(0, index);
  return {
    count,
    standIns,
    isLoose: hasGap(done),
    restore: (short) => {
      const [, first, ...rest] = short.tokens;
      const open = first && inner ? inner.restore(first) : first;
      if (!open) return undefined;
      const before = short.loose ? spaced(done) : done;
      return { ...item, loose: short.loose, raw: raw(short.raw), text: text(short.text), tokens: [...before, open, ...rest] };
    },
  };
}

/** Leaves `lines` from `keep` on as they are. */
function shorten(block: Token, lines: string[], keep: number): Shortening | undefined {
  switch (block.type) {
    case 'code':
      return shortenCode(block as Tokens.Code, lines, keep);
    case 'table':
      return shortenTable(block as Tokens.Table, lines, keep);
    case 'list':
      return shortenList(block as Tokens.List, lines, keep);
    default:
      return undefined;
  }
}

/** The last lines with words stay, as they may still be held back or mended. */
function firstToKeep(lines: string[]): number {
  const withWords = (end: number) => lines.findLastIndex((line, index) => index < end && line.trim() !== '');
  return withWords(withWords(lines.length));
}

/** Lexes texts of which most begin like the one before. */
export function createTailLexer(): (text: string) => Token[] {
  let known: { text: string; source: string; restore: Shortening['restore'] } | undefined;

  return (text) => {
    const used = known && text.startsWith(known.text) ? known : undefined;
    const source = used ? used.source + text.slice(used.text.length) : text;
    const tokens = lex(source);
    if (used) {
      const block = tokens[0] && !definesLinks(tokens) && used.restore(tokens[0]);
      if (!block) return lex(text);
      tokens[0] = block;
    }
    if (source.length > LONG && tokens.every((token, index) => index === 0 || token.type === 'space')) {
      const lines = holdBack(text.slice(0, text.lastIndexOf('\n') + 1)).split('\n');
      const shortening = definesLinks(tokens) ? undefined : shorten(tokens[0]!, lines, firstToKeep(lines));
      if (shortening)
        known = {
          text: firstLines(text, shortening.count),
          source: shortening.standIns.map((line) => `${line}\n`).join(''),
          restore: shortening.restore,
        };
    }
    return tokens;
  };
}
