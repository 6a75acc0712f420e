import type { Token, Tokens } from 'marked';
import { Fragment, type Node } from 'prosemirror-model';

import { lex } from '@/prose/lexer/lex';
import { lexOn } from '@/prose/lexer/lex-on';
import { displayMath } from '@/prose/markup-text';

import { readInline } from './inline';
import { schema } from './schema';

/** The source of a block, as long as nobody has touched it. */
export interface Origin {
  node: Node;
  raw: string;
  /** Line breaks and blank lines between it and the next block. */
  gap: string;
  /** The place of the next block. */
  next?: number;
}

/** The sources of a document, by the places that its blocks name. */
export interface Book {
  origins: Origin[];
  /** Blank lines at the beginning, and at the end. */
  lead: string;
  tail: string;
  /** The addresses that links name. */
  definitions: string;
  /** The block that was read last. */
  last?: number;
}

const { nodes } = schema;

/** Places begin anywhere, so that a block which was copied from another text names none of this one. */
export function createBook(): Book {
  const origins: Origin[] = [];
  origins.length = 2 ** 31 + Math.floor(Math.random() * 2 ** 30);
  return { origins, lead: '', tail: '', definitions: '' };
}

interface Part {
  token: Token;
  raw: string;
  gap: string;
}

/** Blocks and what lies between them. All of it together is the source. */
function partsOf(tokens: readonly Token[]): { lead: string; parts: Part[] } {
  let lead = '';
  const parts: Part[] = [];
  for (const token of tokens) {
    if (token.type === 'checkbox') continue;
    const body = token.type === 'space' ? '' : token.raw.replace(/\n+$/, '');
    const gap = token.raw.slice(body.length);
    const last = parts.at(-1);
    if (body) parts.push({ token, raw: body, gap });
    else if (last) last.gap += gap;
    else lead += gap;
  }
  return { lead, parts };
}

function keep(book: Book, raw: string, gap: string, make: (origin: number) => Node): Node {
  const origin = book.origins.length;
  const entry = { raw, gap } as Origin;
  book.origins.push(entry);
  entry.node = make(origin);
  return entry.node;
}

/** Lets each block know which one comes after it. */
function inARow(book: Book, blocks: Node[]): Node[] {
  blocks.forEach(({ attrs }, index) => {
    book.origins[attrs.origin as number]!.next = blocks[index + 1]?.attrs.origin as number | undefined;
  });
  return blocks;
}

const readParts = (book: Book, parts: readonly Part[]): Node[] =>
  inARow(
    book,
    parts.map(({ token, raw, gap }) => keep(book, raw, gap, (origin) => readBlock(book, token, raw, origin))),
  );

function readChildren(book: Book, tokens: readonly Token[] = []): Node[] {
  const children = readParts(book, partsOf(tokens).parts);
  return children.length > 0 ? children : [nodes.paragraph!.create()];
}

const textOf = (text: string) => (text ? schema.text(text) : null);

function readBlock(book: Book, token: Token, raw: string, origin: number): Node {
  switch (token.type) {
    case 'paragraph':
    case 'text': {
      const math = displayMath(raw);
      if (math !== null && raw.trim().length >= 4) return nodes.math_block!.create({ origin }, textOf(math));
      const words = token.type === 'text' && !token.tokens ? [token] : token.tokens;
      return nodes.paragraph!.create({ origin }, readInline(words).content);
    }
    case 'heading':
      return nodes.heading!.create({ origin, level: (token as Tokens.Heading).depth }, readInline(token.tokens).content);
    case 'blockquote':
      return nodes.blockquote!.create({ origin }, readChildren(book, token.tokens));
    case 'list':
      return readList(book, token as Tokens.List, origin);
    case 'code': {
      const { text, lang = '' } = token as Tokens.Code;
      const fence = /^ {0,3}(`{3,}|~{3,})/.exec(raw)?.[1] ?? '';
      // An empty last line between fences comes with a line end of its own. Without fences code has none.
      const lines = text.replace(fence ? /\n$/ : /\n+$/, '');
      return nodes.code_block!.create({ origin, language: lang, fence }, textOf(lines));
    }
    case 'hr':
      return nodes.horizontal_rule!.create({ origin });
    case 'table':
      return readTable(book, token as Tokens.Table, raw, origin);
    default:
      return nodes.source_block!.create({ origin }, textOf(raw));
  }
}

function readList(book: Book, { ordered, start, loose, items }: Tokens.List, origin: number): Node {
  const read = items.map((item) => {
    const raw = item.raw.replace(/\n+$/, '');
    return keep(book, raw, item.raw.slice(raw.length), (place) => readItem(book, item, place));
  });
  const marker = /^\s*(?:\d+)?([-*+.)])/.exec(items[0]?.raw ?? '')?.[1] ?? null;
  const attrs = { origin, marker, loose };
  inARow(book, read);
  return ordered
    ? nodes.ordered_list!.create({ ...attrs, start: Number(start) }, read)
    : nodes.bullet_list!.create(attrs, read);
}

/** Markdown takes the box of a task for words until others follow it. */
const MERE_BOX = /^\[([ x])\]\s*$/i;

function readItem(book: Book, { tokens, task, checked }: Tokens.ListItem, origin: number): Node {
  const box = MERE_BOX.exec(tokens[0]?.raw ?? '')?.[1];
  const children = readChildren(book, (box ? tokens.slice(1) : tokens).map(withoutBox));
  // What a person types into an item needs words to begin with.
  if (children[0]!.type !== nodes.paragraph) children.unshift(nodes.paragraph!.create());
  return nodes.list_item!.create({ origin, checked: box ? box !== ' ' : task ? checked === true : null }, children);
}

/** The box of a task stands before its words, or is the first of them. */
function withoutBox(token: Token): Token {
  const [box, ...rest] = 'tokens' in token && token.tokens ? token.tokens : [];
  if (box?.type !== 'checkbox') return token;
  return { ...token, raw: token.raw.slice(box.raw.length), tokens: rest } as Token;
}

function readTable(book: Book, { header, rows }: Tokens.Table, raw: string, origin: number): Node {
  const [head = '', divider = '', ...lines] = raw.split('\n');
  const readRow = (cells: readonly Tokens.TableCell[], line: string, gap: string) =>
    keep(book, line, gap, (place) =>
      nodes.table_row!.create(
        { origin: place },
        cells.map(({ tokens, align, header: isHead }) =>
          nodes[isHead ? 'table_header' : 'table_cell']!.create({ align }, nodes.paragraph!.create(null, readInline(tokens).content)),
        ),
      ),
    );
  return nodes.table!.create({ origin }, [
    readRow(header, head, `\n${divider}\n`),
    ...rows.map((row, index) => readRow(row, lines[index] ?? '', '\n')),
  ]);
}

interface Chapter {
  blocks: Fragment;
  /** Where the next one begins. */
  end: number;
}

/** Reads on from a place in a text, about so far. The last block may go on after that and is left for later. */
export function readChapter(book: Book, text: string, start: number, length: number): Chapter {
  const { tokens, end } = lexOn(text, start, length, book.definitions);
  const { lead, parts } = partsOf(tokens);
  if (start === 0) book.lead = lead;
  if (parts.length > 0) book.tail = parts.at(-1)!.gap;
  const blocks = readParts(book, parts);
  const first = blocks[0]?.attrs.origin as number | undefined;
  if (book.last !== undefined) book.origins[book.last]!.next = first;
  book.last = (blocks.at(-1)?.attrs.origin as number | undefined) ?? book.last;
  return { blocks: Fragment.fromArray(blocks), end };
}

export const documentOf = (blocks: Fragment): Node =>
  nodes.doc!.create(null, blocks.size > 0 ? blocks : nodes.paragraph!.create());

/** What a single block says when it is read by itself; null when it is not exactly one. */
export function readAlone(source: string, definitions: string): { node: Node; token: Token } | null {
  const { parts } = partsOf(lex(definitions ? `${source}\n\n${definitions}` : source));
  const [part] = parts;
  if (part?.raw !== source.replace(/\n+$/, '')) return null;
  return { node: readBlock(createBook(), part.token, part.raw, 0), token: part.token };
}
