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

const ESCAPED = /\\([\\`*_{}[\]()~<>#|])/y;
const CODE = /`([^`]+)`/y;
const PICTURE = /!\[([^\]\n]*)\]\(([^)\s]*)\)/y;
const PICTURE_BEGUN = /!\[[^\]\n]*(\](\([^)\s]*)?)?$/y;
const LINK = /\[([^\]\n]*)\]\(([^)\s]*)\)/y;
const LINK_BEGUN = /\[([^\]\n]*)(\](\([^)\s]*)?)?$/y;

const matchAt = (pattern: RegExp, text: string, at: number) => {
  pattern.lastIndex = at;
  return pattern.exec(text);
};

/** While a text streams in, marks that have no partner yet count as open instead of showing. */
export function parseInline(text: string, streaming = false): InlineNode[] {
  const nodes: InlineNode[] = [];
  let plain = '';
  const endPlain = () => {
    if (plain) nodes.push({ type: 'text', text: plain });
    plain = '';
  };

  for (let at = 0; at < text.length;) {
    const escaped = matchAt(ESCAPED, text, at);
    const found = escaped ? null : readNode(text, at, streaming);
    if (found) {
      if (found.nodes.length > 0) endPlain();
      nodes.push(...found.nodes);
      at = found.end;
    } else {
      plain += escaped?.[1] ?? text[at];
      at += escaped ? 2 : 1;
    }
  }
  endPlain();
  return nodes;
}

function readNode(text: string, at: number, streaming: boolean): Found | null {
  switch (text[at]) {
    case '\n': {
      const paragraph = text[at + 1] === '\n';
      return { nodes: [{ type: 'break', paragraph }], end: at + (paragraph ? 2 : 1) };
    }
    case '`':
      return readCode(text, at, streaming);
    case '~':
    case '*':
    case '_':
      return readSpan(text, at, streaming);
    case '!':
      return readPicture(text, at, streaming);
    case '[':
      return readLink(text, at, streaming);
    default:
      return null;
  }
}

function readCode(text: string, at: number, streaming: boolean): Found | null {
  const whole = matchAt(CODE, text, at);
  if (whole) return { nodes: [{ type: 'code', text: whole[1]! }], end: at + whole[0].length };
  const rest = text.slice(at + 1);
  return streaming && rest && !rest.includes('`') ? { nodes: [{ type: 'code', text: rest }], end: text.length } : null;
}

function readSpan(text: string, at: number, streaming: boolean): Found | null {
  const sign = text[at]!;
  const marker = text[at + 1] === sign ? sign + sign : sign;
  if (marker === '~') return null;
  if (sign === '_' && /[\p{L}\p{N}]$/u.test(text.slice(Math.max(0, at - 2), at))) return null;
  const start = at + marker.length;
  if (!/\S/.test(text[start] ?? '')) return null;

  const type = sign === '~' ? 'strike' : marker.length === 2 ? 'strong' : 'em';
  let close = text.indexOf(marker, start + 1);
  while (close >= 0 && /\s/.test(text[close - 1]!)) close = text.indexOf(marker, close + 1);
  if (close >= 0) {
    return { nodes: [{ type, children: parseInline(text.slice(start, close)) }], end: close + marker.length };
  }
  return streaming ? { nodes: [{ type, children: parseInline(text.slice(start), true) }], end: text.length } : null;
}

function readPicture(text: string, at: number, streaming: boolean): Found | null {
  const whole = matchAt(PICTURE, text, at);
  if (!whole) return streaming && matchAt(PICTURE_BEGUN, text, at) ? { nodes: [], end: text.length } : null;
  const [source, alt = '', src = ''] = whole;
  const end = at + source.length;
  if (/^https?:\/\//i.test(src)) return { nodes: [{ type: 'image', src, alt }], end };
  return { nodes: alt ? [{ type: 'text', text: alt }] : [], end };
}

function readLink(text: string, at: number, streaming: boolean): Found | null {
  const whole = matchAt(LINK, text, at);
  if (!whole) {
    const begun = streaming ? matchAt(LINK_BEGUN, text, at) : null;
    return begun && { nodes: parseInline(begun[1]!, true), end: text.length };
  }
  const [source, label = '', target = ''] = whole;
  const children = parseInline(label);
  const href = safeHref(target);
  return { nodes: href ? [{ type: 'link', href, children }] : children, end: at + source.length };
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
    .split(/[ \t]*\n(?:[ \t]*\n)+[ \t]*/)
    .map((paragraph) =>
      paragraph
        .split(/[ \t]*\n[ \t]*(?=(?:[-*•]|\d+[.)])[ \t])/)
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
