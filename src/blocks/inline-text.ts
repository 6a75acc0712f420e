import { isWebAddress } from '@/message/readers/tolerant';

import { MarkRuns } from './mark-runs';

/** The short Markdown that texts inside interactive blocks may carry. */
export type InlineNode =
  | { type: 'text'; text: string }
  | { type: 'break'; paragraph: boolean }
  | { type: 'code'; text: string }
  | { type: 'strong' | 'em' | 'strike'; children: InlineNode[] }
  | { type: 'image'; src: string; alt: string }
  | { type: 'link'; href: string; children: InlineNode[] };

/** What stands at a place of the text, and where reading goes on. */
interface Found {
  nodes: InlineNode[];
  end: number;
}

/** Marks that are nested deeper stay as they are written. */
const MOST_DEEP = 12;

/** While a text streams in, marks that have no partner yet count as open instead of showing. */
export const parseInline = (text: string, streaming = false): InlineNode[] =>
  readInline(streaming ? withoutLastMarks(text) : text, streaming, 0);

/** Marks at the very end may open something, close it, or grow. A "!" may begin a picture. */
function withoutLastMarks(text: string): string {
  let end = text.length;
  while (end > 0 && '*_~`\\!'.includes(text[end - 1]!)) end -= 1;
  return text.slice(0, end);
}

const ESCAPED = /\\([\\`*_{}[\]()~<>#|])/y;

function readInline(text: string, streaming: boolean, depth: number): InlineNode[] {
  if (depth > MOST_DEEP) return text ? [{ type: 'text', text }] : [];
  const nodes: InlineNode[] = [];
  const read = createInlineReader(text, streaming, depth);
  let plain = '';
  const endPlain = () => {
    if (plain) nodes.push({ type: 'text', text: plain });
    plain = '';
  };

  for (let at = 0; at < text.length; ) {
    ESCAPED.lastIndex = at;
    const escaped = ESCAPED.exec(text)?.[1];
    const found = escaped ?? read(at);
    if (typeof found === 'string') {
      plain += found;
      at += escaped ? 2 : found.length;
      continue;
    }
    if (found.nodes.length > 0) endPlain();
    nodes.push(...found.nodes);
    at = found.end;
  }
  endPlain();
  return nodes;
}

/** Gives the place of the next match at or behind places that only ever grow, and the text's length when there is none. */
function createFinder(text: string, pattern: RegExp) {
  const search = new RegExp(pattern, 'g');
  let found = -1;
  return (from: number): number => {
    if (from <= found) return found;
    search.lastIndex = from;
    found = search.exec(text)?.index ?? text.length;
    return found;
  };
}

/** Reads what stands at a place: plain characters as they are written, or nodes. Each mark looks for its partner in one step. */
function createInlineReader(text: string, streaming: boolean, depth: number) {
  const tick = createFinder(text, /`/);
  const labelEnd = createFinder(text, /[\]\n]/);
  const targetEnd = createFinder(text, /[)\s]/);
  const marks = new Map<string, MarkRuns>();
  const inner = (part: string, isStreaming = false) => readInline(part, isStreaming, depth + 1);

  function readCode(at: number): Found | string {
    const close = tick(at + 1);
    const code = text.slice(at + 1, close);
    if (!code || (close === text.length && !streaming)) return '`';
    return { nodes: [{ type: 'code', text: code }], end: close + 1 };
  }

  /** A label in brackets and a target in parentheses, which streaming may have cut off. */
  function readBrackets(at: number): { label: string; target?: string; end: number } | null {
    const close = labelEnd(at + 1);
    const label = text.slice(at + 1, close);
    const begun = streaming ? { label, end: text.length } : null;
    if (close === text.length) return begun;
    if (text[close] !== ']') return null;
    if (close + 1 === text.length) return begun;
    if (text[close + 1] !== '(') return null;
    const end = targetEnd(close + 2);
    if (end === text.length) return begun;
    return text[end] === ')' ? { label, target: text.slice(close + 2, end), end: end + 1 } : null;
  }

  function readPicture(at: number): Found | string {
    const picture = text[at + 1] === '[' ? readBrackets(at + 1) : null;
    if (!picture) return '!';
    const { label: alt, target: src, end } = picture;
    if (src === undefined) return { nodes: [], end };
    if (isWebAddress(src)) return { nodes: [{ type: 'image', src, alt }], end };
    return { nodes: alt ? [{ type: 'text', text: alt }] : [], end };
  }

  function readLink(at: number): Found | string {
    const link = readBrackets(at);
    if (!link) return '[';
    const children = inner(link.label, link.target === undefined);
    const href = safeHref(link.target);
    return { nodes: href ? [{ type: 'link', href, children }] : children, end: link.end };
  }

  function readSpan(at: number): Found | string {
    const sign = text[at]!;
    const runs = marks.get(sign) ?? new MarkRuns(text, sign);
    marks.set(sign, runs);
    const length = runs.lengthAt(at);
    const written = sign.repeat(length);
    const mark = runs.markAt(at);
    if (!mark || (sign === '~' && mark === 1) || !/\S/.test(text[at + mark] ?? '')) return written;
    if (sign === '_' && /[\p{L}\p{N}]$/u.test(text.slice(Math.max(0, at - 2), at))) return written;
    const type = sign === '~' ? 'strike' : mark === 2 ? 'strong' : 'em';
    const close = runs.partner(at, mark);
    if (close !== undefined)
      return { nodes: [{ type, children: inner(text.slice(at + mark, close)) }], end: close + mark };
    return streaming ? { nodes: [{ type, children: inner(text.slice(at + mark), true) }], end: text.length } : written;
  }

  return (at: number): Found | string => {
    const sign = text[at]!;
    switch (sign) {
      case '\n': {
        const paragraph = text[at + 1] === '\n';
        return { nodes: [{ type: 'break', paragraph }], end: at + (paragraph ? 2 : 1) };
      }
      case '`':
        return readCode(at);
      case '~':
      case '*':
      case '_':
        return readSpan(at);
      case '!':
        return readPicture(at);
      case '[':
        return readLink(at);
      default:
        return sign;
    }
  };
}

/** Lets only web and mail links through. */
export function safeHref(target: string | undefined): string | undefined {
  const link = target?.trim();
  return link && /^(https?:\/\/|mailto:)/i.test(link) ? link : undefined;
}

/** Folds the white space of a text that markup surrounds. Paragraphs and the lines of lists stay apart. */
export function collapseText(text: string): string {
  return text
    .replace(/\r\n?/g, '\n')
    // Long runs of blanks would make the patterns below slow.
    .replace(/[ \t]+/g, ' ')
    .replace(/^ ?#{1,6} (.+)$/gm, (_, heading: string) => `\n**${heading.replaceAll('**', '')}**\n`)
    .split(/[ \t]*\n(?:[ \t]*\n)+[ \t]*/)
    .map((paragraph) =>
      paragraph
        .split(/[ \t]*\n[ \t]*(?=(?:[-*•>]|\d+[.)])[ \t]|\|)/)
        .map((line) => line.replace(/\s+/g, ' '))
        .join('\n'),
    )
    .join('\n\n')
    .replace(/ ?(\n+) ?/g, '$1');
}

export const plainInline = (text: string): string => parseInline(text).map(plainNode).join('');

function plainNode(node: InlineNode): string {
  switch (node.type) {
    case 'text':
    case 'code':
      return node.text;
    case 'image':
      return node.alt;
    case 'break':
      return node.paragraph ? '\n\n' : '\n';
    default:
      return node.children.map(plainNode).join('');
  }
}
