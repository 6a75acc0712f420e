import { Fragment, type Mark, type Node } from 'prosemirror-model';

import { codeFence } from '@/foundation/code-fence';

import type { Piece } from './inline';
import { schema } from './schema';

/** Signs that Markdown may take for marks. */
const SIGNS = /[\\`*_[\]<~$]|&(?=#?\w+;)|(?<=^\s*)(?:[#>+=-]|\d+(?=[.)]))/g;

const ANY_SIGN = /[!-/:-@[-`{-~]/g;

/** Where words stand: a cell has one line, and no bars of its own. */
export type Place = 'block' | 'heading' | 'cell';

interface Options {
  place: Place;
  /** Signs that may be taken for marks are written as mere signs, or all of them. */
  escapes: boolean | 'all';
  /** The sign around words in italics: each can stand where the other can't. */
  em?: '*' | '_';
}

const DELIMITERS: Record<string, string> = { strong: '**', strike: '~~' };

/** An address is a link by itself, as it stands. */
const ADDRESSES = /((?:https?:\/\/|www\.)[^\s<]*)/i;

const escaped = (text: string): string =>
  text.split(ADDRESSES).map((part, index) => (index % 2 ? part : escapedWords(part))).join('');

function escapedWords(text: string): string {
  return text.replace(SIGNS, (sign) => (/^\d/.test(sign) ? sign : `\\${sign}`)).replace(/^(\s*\d+)([.)])/, '$1\\$2');
}

function writeText(text: string, { place, escapes }: Options): string {
  const plain = text.replace(/\s*\n\s*/g, ' ');
  const words = escapes === 'all' ? plain.replace(ANY_SIGN, '\\$&') : escapes ? escaped(plain) : plain;
  return place === 'cell' ? words.replace(/(?<!\\)\|/g, '\\|') : words;
}

function writeCode(text: string): string {
  const fence = codeFence(text, 1);
  const pad = /^`|`$|^ .*\S.* $/.test(text) ? ' ' : '';
  return fence + pad + text + pad + fence;
}

const bracketed = (address: string) => (/[\s()<>]/.test(address) ? `<${address.replace(/[<>\n]/g, encodeURIComponent)}>` : address);
const titled = (title: string | null) => (title ? ` "${title.replaceAll('"', '\\"')}"` : '');

function writeMarked(mark: Mark, inner: string, em = '*'): string {
  if (mark.type === schema.marks.link) {
    const { href, title } = mark.attrs as { href: string; title: string | null };
    // An address is a link by itself.
    if (!title && /^(?:https?:|mailto:)/.test(href) && [inner, `mailto:${inner}`].includes(href)) return inner;
    return `[${inner}](${bracketed(href)}${titled(title)})`;
  }
  const delimiter = mark.type === schema.marks.em ? em : DELIMITERS[mark.type.name];
  if (!delimiter) return inner;
  // Marks hold words only: blanks go outside.
  const [, before = '', words = '', after = ''] = /^(\s*)(.*?)(\s*)$/s.exec(inner) ?? [];
  return words ? before + delimiter + words + delimiter + after : inner;
}

function writeNode(node: Node, options: Options): string {
  if (node.isText) {
    const isAsItStands = node.marks.some(({ type }) => type === schema.marks.verbatim || type === schema.marks.math);
    if (node.marks.some(({ type }) => type === schema.marks.code)) {
      const code = writeCode(node.text!);
      return options.place === 'cell' ? code.replace(/(?<!\\)\|/g, '\\|') : code;
    }
    return isAsItStands ? node.text! : writeText(node.text!, options);
  }
  if (node.type === schema.nodes.image) {
    const { src, alt, title } = node.attrs as { src: string; alt: string; title: string | null };
    return `![${alt.replace(/[[\]]/g, '\\$&')}](${bracketed(src)}${titled(title)})`;
  }
  return options.place === 'block' ? '\\\n' : '<br>';
}

/** Words as Markdown. Neighbours with a mark in common share its signs. */
export function writeInline(content: Fragment, options: Options): string {
  const write = (nodes: readonly Node[], done: readonly Mark[]): string => {
    let text = '';
    for (let start = 0; start < nodes.length; ) {
      const endOf = (mark: Mark) => {
        let end = start + 1;
        while (end < nodes.length && mark.isInSet(nodes[end]!.marks)) end++;
        return end;
      };
      // The one that goes furthest is the outermost.
      const [mark] = nodes[start]!.marks.filter((one) => !done.some((other) => other.eq(one))).sort((one, other) => endOf(other) - endOf(one));
      const end = mark ? endOf(mark) : start + 1;
      if (mark) {
        text += writeMarked(mark, write(nodes.slice(start, end), [...done, mark]), options.em);
      } else {
        text += writeNode(nodes[start]!, options);
      }
      start = end;
    }
    return text;
  };
  const nodes: Node[] = [];
  content.forEach((node) => void nodes.push(node));
  return write(nodes, []);
}

const rawOf = (pieces: readonly Piece[]) => pieces.map(({ raw }) => raw).join('');

/** The source up to a place of the page, and from it on. Signs right there can belong to either side. */
function cutPieces(pieces: readonly Piece[], place: number) {
  let head = '';
  let at = 0;
  let index = 0;
  for (let piece = pieces[0]; piece && at < place && at + piece.size <= place; piece = pieces[++index]) {
    head += piece.raw;
    at += piece.size;
  }
  if (at < place) {
    // A piece that stands for something else can't be cut.
    const piece = pieces[index];
    if (!piece?.plain) return null;
    const cut = place - at;
    return { head: head + piece.raw.slice(0, cut), signs: '', tail: piece.raw.slice(cut) + rawOf(pieces.slice(index + 1)) };
  }
  let signs = '';
  for (; pieces[index]?.size === 0; index++) signs += pieces[index]!.raw;
  return { head, signs, tail: rawOf(pieces.slice(index)) };
}

/**
 * Ways to write words that were changed in one place, best first: all else keeps its source. Whoever takes one must read
 * it again to see whether it says the same.
 */
export function* patched(pieces: readonly Piece[], before: Fragment, after: Fragment, place: Place): Generator<string> {
  const from = before.findDiffStart(after);
  if (from === null) {
    yield rawOf(pieces);
    return;
  }
  const ends = before.findDiffEnd(after)!;
  // In "aa" that became "aaa" both ends meet the same letters.
  const overlap = Math.max(0, from - Math.min(ends.a, ends.b));
  const left = cutPieces(pieces, from);
  const right = cutPieces(pieces, ends.a + overlap);
  if (!left || !right) return;

  const inserted = withoutShared(after, from, ends.b + overlap);
  const heads = new Set([left.head, left.head + left.signs]);
  const tails = new Set([right.signs + right.tail, right.tail]);
  const words = inserted.childCount === 1 ? inserted.firstChild!.text : undefined;
  const middles = new Set<string>();
  for (const escapes of [false, true]) {
    if (words !== undefined) middles.add(writeText(words, { place, escapes }));
    middles.add(writeInline(inserted, { place, escapes }));
  }
  for (const middle of middles) for (const head of heads) for (const tail of tails) yield head + middle + tail;
}

/** What stands between two places, without the looks that go on at either side. */
function withoutShared(content: Fragment, from: number, to: number): Fragment {
  const [before, after] = [content.cut(0, from).lastChild, content.cut(to).firstChild];
  const shared = before?.marks.filter((mark) => after && mark.isInSet(after.marks)) ?? [];
  const found: Node[] = [];
  content.cut(from, to).forEach((node) => void found.push(node.mark(node.marks.filter((mark) => !mark.isInSet(shared)))));
  return Fragment.fromArray(found);
}
