import { decodeReferences, unfinishedReference } from '@/foundation/character-references';
import { beginsWith } from '@/prose/begins-with';

import { fieldTag, isFlexibleTag, isInlineTag, isKnownTag, isVoidTag, mayBeWords, mayHold, resolveTag } from '../tags';
import type { Attributes, UiNode } from '../ui-node';

import { createTree, type Bracketed, type Tree } from './tree';

/** Reads blocks that are written in tags. */

/** A tag that is not finished within so many characters is none. */
const LONGEST_TAG = 4000;

/** What closes an element of its own kind that stands open before it. */
const SIBLINGS: ReadonlySet<string> = new Set(['item', 'option', 'tab', 'step', 'check', 'tr', 'td', 'th']);
const isCell = (tag: string) => tag === 'td' || tag === 'th';

/** Where the tag that begins at `start` ends, if it is one and is written to its end. */
function endOfTag(source: string, start: number): number | 'text' | 'unfinished' {
  const limit = Math.min(source.length, start + LONGEST_TAG);
  let quote = '';
  let depth = 0;
  for (let at = start + 1; at < limit; at += 1) {
    const sign = source[at]!;
    if (quote) {
      if (sign === quote) quote = '';
    } else if (sign === '"' || sign === "'") quote = sign;
    else if (sign === '{') depth += 1;
    else if (sign === '}') depth = Math.max(0, depth - 1);
    else if (depth === 0 && sign === '<') return 'text';
    else if (depth === 0 && sign === '>') return at;
  }
  return limit < source.length ? 'text' : 'unfinished';
}

const NAME = /[a-z][\w-]*/iy;
const COMMENT = '<!--';

type Mark = { end: number } & ({ type: 'text' | 'comment' } | { type: 'open' | 'close'; name: string });

/** What the "<" at `start` begins. Null when the source ends before that is known. */
function readMark(source: string, start: number): Mark | null {
  const begun = source.slice(start, start + COMMENT.length);
  if (begun === COMMENT) {
    const end = source.indexOf('-->', start + COMMENT.length);
    return end < 0 ? null : { type: 'comment', end: end + 3 };
  }
  const isCut = start + begun.length === source.length;
  if (isCut && (COMMENT.startsWith(begun) || begun === '</')) return null;
  const type = source[start + 1] === '/' ? 'close' : 'open';
  NAME.lastIndex = start + (type === 'close' ? 2 : 1);
  const name = NAME.exec(source)?.[0];
  const end = name ? endOfTag(source, start) : 'text';
  if (end === 'unfinished') return null;
  return end === 'text' || !name ? { type: 'text', end: start + 1 } : { type, name, end: end + 1 };
}

function takeMark(tree: Tree, source: string, start: number, mark: Mark) {
  if (mark.type === 'text') tree.addText('<');
  else if ('name' in mark && isCode(tree, mark)) tree.addText(decodeReferences(source.slice(start, mark.end)));
  else if (mark.type === 'close') closeTag(tree, resolveTag(mark.name).tag, source, mark.end);
  else if (mark.type === 'open') openTag(tree, mark.name, source, start, mark.end);
}

/** Code may be about tags: there, only what sets words is one. */
function isCode({ stack }: Tree, { type, name }: Extract<Mark, { name: string }>): boolean {
  const inner = stack.at(-1)?.tag;
  const { tag } = resolveTag(name);
  if ((inner !== 'code' && inner !== 'kbd') || isInlineTag(tag)) return false;
  return type === 'open' || !stack.some((open) => open.tag === tag);
}

function closeTag(tree: Tree, tag: string, source: string, end: number) {
  const open = tree.stack.findLastIndex((each) => each.tag === tag);
  if (open < 0) return;
  while (tree.stack.length > open + 1) tree.leave(source, end);
  tree.close(source, end);
}

/** How a tag stands as words, if it may be no tag. `before` is what is written before it, and `outer` what it stands in. */
function bracketed(tag: string, name: string, written: string, before: string, outer?: Bracketed): Bracketed | undefined {
  const hasWords = /[^\s/]/.test(written);
  const isBehindWord = /[\p{L}\p{N}=:/]$/u.test(before);
  // As in "a<b and c>d".
  const isComparison = isInlineTag(tag) && hasWords && isBehindWord;
  if (written.includes('=') || !(mayBeWords(tag) || isComparison)) return undefined;
  return {
    text: decodeReferences(`<${name}${written}>`),
    isLikely: /[-_A-Z]/.test(name) || hasWords || isBehindWord,
    isInLine: (outer?.isInLine ? /\S[^\S\n]*$/ : /[^\s>][^\S\n]*$/).test(before),
  };
}

function openTag(tree: Tree, name: string, source: string, start: number, end: number) {
  const { tag: named, implied = [] } = resolveTag(name);
  const written = source.slice(start + 1 + name.length, end - 1);
  const attrs = new Map([...implied, ...readAttributes(written)]);
  const tag = named === 'input' ? fieldTag(attrs.get('type')) : named;
  // Among what there is to choose from stands nothing else.
  if (tree.stack.at(-1)?.tag === 'choice' && tag !== 'option') tree.close(source, start);
  if (isKnownTag(tag) && !isFlexibleTag(tag)) while (tree.stack.at(-1)?.words?.isInLine) tree.leave(source, start);
  const before = tree.stack.at(-1)?.tag;
  if (SIBLINGS.has(tag) && before !== undefined && (before === tag || (isCell(before) && isCell(tag))))
    tree.close(source, start);
  const words = bracketed(tag, name, written, source.slice(Math.max(0, start - 20), start), tree.stack.at(-1)?.words);
  const isOpened = tree.open({ tag, attrs, start, words });
  if (isOpened && ((isVoidTag(tag) && !mayHold(name, attrs)) || written.trimEnd().endsWith('/'))) tree.close(source, end);
}

const GAP = /[\s/]*/y;
const ATTRIBUTE = /([^\s=/]*)\s*(=?)\s*/y;
const QUOTED = /"([^"]*)"?|'([^']*)'?/y;
const BARE = /\S*/y;

/** Reads what stands between a tag's name and its ">". */
export function readAttributes(text: string): Attributes {
  const attrs = new Map<string, string>();
  let at = 0;
  const take = (pattern: RegExp): RegExpExecArray | null => {
    pattern.lastIndex = at;
    const match = pattern.exec(text);
    if (match) at += match[0].length;
    return match;
  };
  const readValue = (): string => {
    const quoted = take(QUOTED);
    if (quoted) return quoted[1] ?? quoted[2] ?? '';
    if (text[at] !== '{') return take(BARE)?.[0] ?? '';
    const start = at;
    at = endOfBraces(text, at);
    return text.slice(start, at);
  };
  for (take(GAP); at < text.length; take(GAP)) {
    const [, name = '', equals] = take(ATTRIBUTE) ?? [];
    const value = equals ? decodeReferences(readValue()) : '';
    if (name) attrs.set(name.toLowerCase(), value);
  }
  return attrs;
}

/** Behind the brace that closes the one at `start`, or the end of the text. */
function endOfBraces(text: string, start: number): number {
  let depth = 0;
  for (let at = start; at < text.length; at += 1) {
    if (text[at] === '{') depth += 1;
    if (text[at] === '}') depth -= 1;
    if (depth === 0) return at + 1;
  }
  return text.length;
}

/** `isCut`: no more will come, but the source stops short, as when a reply is stopped. */
export type ReadNodes = (source: string, complete: boolean, isCut?: boolean) => readonly UiNode[];

/**
 * Reads a source again and again as it grows, each time only what is new. Elements that are closed stay the same
 * objects. What could still become a tag is held back until the source is complete, and left out when it was cut.
 */
export function createTagReader(): ReadNodes {
  let tree = createTree();
  /** The source as far as it is in the tree. */
  let taken = '';

  return (source, complete, isCut = false) => {
    if (!beginsWith(source, taken)) {
      tree = createTree();
      taken = '';
    }
    let at = taken.length;
    let start = source.indexOf('<', at);
    while (start >= 0) {
      const mark = readMark(source, start);
      if (!mark) break;
      tree.addText(decodeReferences(source.slice(at, start)));
      takeMark(tree, source, start, mark);
      at = mark.end;
      start = source.indexOf('<', at);
    }
    taken = source.slice(0, at);

    const text = source.slice(at, start < 0 ? undefined : start);
    const isWhole = complete && !isCut;
    const written = start >= 0 || isWhole ? text : text.slice(0, unfinishedReference(text));
    const rest = decodeReferences(written) + (isWhole && start >= 0 ? leftOver(source, start) : '');
    return tree.nodes(source, { isClosed: complete, mayGrow: !isWhole }, rest);
  };
}

/** A comment without an end hides the rest, and a tag without one is text. */
const leftOver = (source: string, start: number) =>
  source.startsWith(COMMENT, start) ? '' : decodeReferences(source.slice(start));

export const parseMarkup: ReadNodes = (...read) => createTagReader()(...read);
