import type { Token, Tokens } from 'marked';
import { Fragment, type Mark, type Node } from 'prosemirror-model';

import { decodeReferences } from '@/foundation/character-references';

import { schema } from './schema';

/** A stretch of source and how much of the page it became. */
export interface Piece {
  raw: string;
  size: number;
  /** Each character stands for itself, so that the piece can be cut anywhere. */
  plain?: boolean;
}

interface Inline {
  content: Fragment;
  pieces: Piece[];
}

const { marks, nodes } = schema;

/** A line that goes on, a character by name, and a formula. Sums of money are none. */
const SPECIAL = / *\n *|&#?[a-z\d]+;|\$(?![\s$])[^$\n]*[^\s$\\]\$(?![\d$])/gi;

/** Reads the words of a block, and remembers which piece of the source each came from. */
export function readInline(tokens: readonly Token[] = []): Inline {
  const found: Node[] = [];
  const pieces: Piece[] = [];

  const add = (text: string, raw: string, active: readonly Mark[]) => {
    if (text) found.push(schema.text(text, active));
    if (raw) pieces.push({ raw, size: text.length, ...(raw === text && { plain: true }) });
  };
  const addAtom = (node: Node, raw: string) => {
    found.push(node);
    pieces.push({ raw, size: 1 });
  };

  const readText = (source: string, active: readonly Mark[]) => {
    let end = 0;
    for (const { 0: match, index } of source.matchAll(SPECIAL)) {
      add(source.slice(end, index), source.slice(end, index), active);
      if (match.includes('\n')) add(' ', match, active);
      else if (match.startsWith('&')) add(decodeReferences(match), match, active);
      else add(match, match, marks.math!.create().addToSet(active));
      end = index + match.length;
    }
    add(source.slice(end), source.slice(end), active);
  };

  /** Signs around words become nothing on the page. */
  const readWithin = (raw: string, inner: string, read: () => void) => {
    const start = raw.indexOf(inner);
    if (start < 0) return false;
    if (start > 0) pieces.push({ raw: raw.slice(0, start), size: 0 });
    read();
    if (start + inner.length < raw.length) pieces.push({ raw: raw.slice(start + inner.length), size: 0 });
    return true;
  };

  const readMarked = (token: Tokens.Generic, mark: Mark, active: readonly Mark[]) => {
    const inner = token.tokens ?? [];
    const all = mark.addToSet(active);
    readWithin(token.raw, inner.map(({ raw }) => raw).join(''), () => inner.forEach((child) => read(child, all)));
  };

  const read = (token: Token, active: readonly Mark[]): void => {
    const { raw } = token;
    switch (token.type) {
      case 'text':
        if ('tokens' in token && token.tokens) token.tokens.forEach((child) => read(child, active));
        else readText(raw, active);
        return;
      case 'escape':
        return add((token as Tokens.Escape).text, raw, active);
      case 'strong':
        return readMarked(token, marks.strong!.create(), active);
      case 'em':
        return readMarked(token, marks.em!.create(), active);
      case 'del':
        return readMarked(token, marks.strike!.create(), active);
      case 'codespan': {
        const { text } = token as Tokens.Codespan;
        const all = marks.code!.create().addToSet(active);
        if (!readWithin(raw, text, () => add(text, text, all))) add(text, raw, all);
        return;
      }
      case 'link': {
        const { href, title } = token as Tokens.Link;
        return readMarked(token, marks.link!.create({ href, title: title ?? null }), active);
      }
      case 'image': {
        const { href, text, title } = token as Tokens.Image;
        return addAtom(nodes.image!.create({ src: href, alt: text, title: title ?? null }, null, active), raw);
      }
      case 'br':
        return addAtom(nodes.hard_break!.create(null, null, active), raw);
      case 'html':
        if (/^<br\s*\/?>$/i.test(raw)) return addAtom(nodes.hard_break!.create(null, null, active), raw);
        return add(raw.replaceAll('\n', ' '), raw, marks.verbatim!.create().addToSet(active));
      case 'checkbox':
        return;
      default:
        return add(raw.replaceAll('\n', ' '), raw, marks.verbatim!.create().addToSet(active));
    }
  };
  tokens.forEach((token) => read(token, []));
  return { content: Fragment.fromArray(joined(found)), pieces };
}

/** Neighbours with the same marks are one text. */
function joined(found: readonly Node[]): Node[] {
  const result: Node[] = [];
  for (const node of found) {
    const last = result.at(-1);
    if (last?.isText && node.isText && last.sameMarkup(node)) result[result.length - 1] = schema.text(last.text! + node.text!, last.marks);
    else result.push(node);
  }
  return result;
}

/** An address is a link by itself. */
const isAddress = ({ type, attrs }: Mark, { text = '' }: Node) =>
  type === marks.link && !attrs.title && [text, `http://${text}`, `mailto:${text}`].includes(attrs.href as string);

/**
 * What can be told apart once it is written and read again. Blanks at the ends and beside line breaks can't, nor has a
 * blank a look; a formula is only a look.
 */
export function sameWords(one: Fragment, other: Fragment): boolean {
  return one === other || wordsOf(one) === wordsOf(other);
}

function wordsOf(content: Fragment): string {
  /** Stretches of one look. Line breaks, and the beginning, have none. */
  const found: { look: string | null; words: string }[] = [{ look: null, words: '' }];
  content.forEach((node) => {
    if (node.type === nodes.hard_break) {
      found.push({ look: null, words: '' });
      return;
    }
    const shown = node.marks.filter((mark) => mark.type !== marks.math && !isAddress(mark, node));
    const look = JSON.stringify([node.isText ? '' : node.attrs, shown.map((mark) => mark.toJSON() as unknown)]);
    const [, blank = '', words = ''] = /^(\s*)(.*)$/s.exec(node.text ?? '')!;
    const last = found.at(-1)!;
    if (last.look !== null) last.words += blank;
    if (node.isText && (!words || last.look === look)) last.words += words;
    else found.push({ look, words });
  });
  return found
    .map(({ look, words }, index) => {
      const isLast = (found[index + 1]?.look ?? null) === null;
      const shown = words.replace(/ *[\t\n]\s*/g, ' ');
      return `\u0000${look}\u0001${isLast ? shown.trimEnd() : shown}`;
    })
    .join('');
}
