import { Fragment, Slice, type Attrs, type Node } from 'prosemirror-model';
import type { Transaction } from 'prosemirror-state';

import { jsonEqual } from '@/foundation/json-equal';

import { align } from './align';
import type { Book } from './read';
import { schema } from './schema';

const { nodes } = schema;

/** Two blocks that share less of their words have nothing to do with each other. */
const ALIKE = 0.25;

const originOf = ({ attrs }: Node): number | undefined => (attrs.origin as number | null | undefined) ?? undefined;

const isSameAttrs = (one: Attrs, other: Attrs) =>
  Object.keys(one).every((name) => name === 'origin' || jsonEqual(one[name], other[name]));

/** Whether two nodes say the same, wherever they come from. */
const isSame = (one: Node, other: Node): boolean =>
  one === other ||
  (one.type === other.type &&
    one.nodeSize === other.nodeSize &&
    one.text === other.text &&
    one.childCount === other.childCount &&
    isSameAttrs(one.attrs, other.attrs) &&
    one.marks.length === other.marks.length &&
    one.marks.every((mark, place) => mark.eq(other.marks[place]!)) &&
    one.children.every((child, index) => isSame(child, other.child(index))));

interface Words {
  /** How often a block says each of them. */
  counts: ReadonlyMap<string, number>;
  letters: number;
}

/** Each block is compared with many others. */
const known = new WeakMap<Node, Words>();

function countWords(node: Node): Words {
  const before = known.get(node);
  if (before) return before;
  const counts = new Map<string, number>();
  let letters = 0;
  for (const [word] of node.textBetween(0, node.content.size, ' ').matchAll(/[\p{L}\p{N}]+/gu)) {
    counts.set(word, (counts.get(word) ?? 0) + 1);
    letters += word.length;
  }
  const words = { counts, letters };
  known.set(node, words);
  return words;
}

/** Which share of their words two blocks have in common; 0 when they are different ones. */
function likeness(one: Node, other: Node): number {
  const canTurn = one.isTextblock && other.isTextblock && !one.type.spec.code && !other.type.spec.code;
  if (one.type !== other.type && !canTurn) return 0;
  if (isSame(one, other)) return 1;
  const [words, others] = [countWords(one), countWords(other)];
  let shared = 0;
  for (const [word, count] of words.counts) shared += word.length * Math.min(count, others.counts.get(word) ?? 0);
  const share = shared / Math.max(1, words.letters, others.letters);
  // Never as good as the very same.
  return share < ALIKE ? 0 : share * 0.9;
}

interface Word {
  word: string;
  index: number;
}

const signOf = ({ type }: Node) => (type === nodes.hard_break ? '\n' : '\uFFFC');

/** The words of a block with their places. Each sign is one, and so are pictures and breaks. */
const wordsOf = ({ content }: Node): Word[] =>
  [...content.textBetween(0, content.size, '', signOf).matchAll(/[\p{L}\p{N}]+|[^]/gu)].map(({ 0: word, index }) => ({ word, index }));

const isBlank = ({ word }: Word) => word.trim() === '';

/** The empty paragraph that somebody has begun stands in no text. */
const isBegun = (node: Node, { childCount }: Node) => node.type === nodes.paragraph && childCount > 1 && wordsOf(node).every(isBlank);

/**
 * Changes the document into one that was read from a newer text, and touches only what differs: whatever has its place in
 * the rest, such as the caret, keeps it. `book` has the sources of both, and from then on tells those of the newer one.
 */
export function layOver(tr: Transaction, after: Node, book: Book): Transaction {
  /** By the name that a block got as it was read, the one that it goes by on the page. */
  const names = new Map<number, number>();

  function settle(shown: Node, read: Node): Node {
    const [own, news] = [originOf(shown), originOf(read)];
    if (own !== undefined && news !== undefined) {
      names.set(news, own);
      book.origins[own] = { ...book.origins[news]!, node: shown };
    }
    return shown;
  }

  function keep(shown: Node, read: Node): Node {
    shown.forEach((child, _offset, index) => keep(child, read.child(index)));
    return settle(shown, read);
  }

  /** Each goes from the end to the beginning, so that every place still holds when its turn comes. They give what then stands there. */
  function change(before: Node, into: Node, at: number): Node {
    if (isSame(before, into)) return keep(before, into);
    const content = into.isTextblock ? changeWords(before, into, at + 1) : changeBlocks(before, into, at + 1);
    const attrs = 'origin' in into.attrs ? { ...into.attrs, origin: before.attrs.origin as number | null } : into.attrs;
    if (before.type !== into.type || !isSameAttrs(before.attrs, into.attrs)) tr.setNodeMarkup(at, into.type, attrs);
    return settle(into.type.create(attrs, content), into);
  }

  function changeWords(before: Node, into: Node, start: number): Fragment {
    const [old, news] = [wordsOf(before), wordsOf(into)];
    const isSameWord = (one: Word, other: Word) => one.word === other.word;
    const pairs = align(old, news, { isSame: isSameWord, gain: (one, other) => (isSameWord(one, other) ? one.word.length : 0), say: ({ word }) => word });
    const [last, newLast] = pairs.at(-1) ?? [-1, -1];
    const blanks = old.slice(last + 1);
    // A blank behind the last word, or a line that was begun there, stands in no text either.
    const isWritingOn = !into.type.spec.code && newLast === news.length - 1 && blanks.every(isBlank);
    let [end, newEnd] = [isWritingOn && blanks[0] ? blanks[0].index : before.content.size, into.content.size];
    const replace = (from: number, newFrom: number) => {
      const [was, is] = [before.content.cut(from, end), into.content.cut(newFrom, newEnd)];
      if (!was.eq(is)) tr.replace(start + from, start + end, new Slice(is, 0, 0));
    };
    for (const [one, other] of pairs.reverse()) {
      const { word, index } = old[one]!;
      const newIndex = news[other]!.index;
      replace(index + word.length, newIndex + word.length);
      [end, newEnd] = [index + word.length, newIndex + word.length];
      // Its look may have changed.
      replace(index, newIndex);
      [end, newEnd] = [index, newIndex];
    }
    replace(0, 0);
    return into.content;
  }

  function changeBlocks(before: Node, into: Node, start: number): Fragment {
    const places = [start];
    before.forEach((child) => void places.push(places.at(-1)! + child.nodeSize));
    const result = [...into.children];
    let [end, newEnd] = [before.childCount, into.childCount];
    const replace = (from: number, newFrom: number) => {
      const begun = before.children.findLastIndex((child, index) => index >= from && index < end && isBegun(child, before));
      const first = Math.max(from, begun + 1);
      const news = into.children.slice(newFrom, newEnd);
      if (first < end || news.length > 0) tr.replaceWith(places[first]!, places[end]!, news);
      [end, newEnd] = [first, newFrom];
      if (begun < from) return;
      end = begun;
      replace(from, newFrom);
    };
    for (const [one, other] of align(before.children, into.children, { isSame, gain: likeness, say: ({ type, textContent }) => `${type.name} ${textContent}` }).reverse()) {
      replace(one + 1, other + 1);
      result[other] = change(before.child(one), into.child(other), places[one]!);
      [end, newEnd] = [one, other];
    }
    replace(0, 0);
    return Fragment.fromArray(result);
  }

  // Both halves of a block that was split go by its name.
  const taken = new Set<number>();
  tr.doc.descendants((node, at) => {
    const name = originOf(node);
    if (name !== undefined && taken.has(name)) tr.setNodeAttribute(at, 'origin', null);
    else if (name !== undefined) taken.add(name);
  });
  changeBlocks(tr.doc, after, 0);
  const named = (name: number | undefined) => (name === undefined ? undefined : (names.get(name) ?? name));
  after.descendants((node) => {
    const name = originOf(node);
    if (name !== undefined) book.origins[named(name)!]!.next = named(book.origins[name]!.next);
  });
  book.last = named(book.last);
  return tr;
}
