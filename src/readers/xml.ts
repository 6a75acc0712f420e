import { FileProblem, LIMITS } from '@/foundation/file-kinds/limits';

export type XmlAttributes = ReadonlyMap<string, string>;

export interface XmlElement {
  /** With its prefix, as written. */
  name: string;
  attributes: XmlAttributes;
  children: XmlNode[];
}

export type XmlNode = XmlElement | string;

/**
 * Tells a scan to pass over everything, without a word, up to what a pattern finds next. With `from`, the scan goes on where
 * that text stood last before it.
 */
export class SkipTo {
  constructor(
    /** Global; it begins with a "<". */
    readonly pattern: RegExp,
    readonly from = '<',
  ) {}
}

/** Each may give false to stop the scan, or a `SkipTo`. */
interface XmlHandlers {
  open?(name: string, attributes: XmlAttributes): unknown;
  close?(name: string): unknown;
  text?(text: string): unknown;
}

/** The signs from U+00A0 on, in order. Old mails and books write the letters of most of Europe so. */
const LATIN =
  `nbsp iexcl cent pound curren yen brvbar sect uml copy ordf laquo not shy reg macr
   deg plusmn sup2 sup3 acute micro para middot cedil sup1 ordm raquo frac14 frac12 frac34 iquest
   Agrave Aacute Acirc Atilde Auml Aring AElig Ccedil Egrave Eacute Ecirc Euml Igrave Iacute Icirc Iuml
   ETH Ntilde Ograve Oacute Ocirc Otilde Ouml times Oslash Ugrave Uacute Ucirc Uuml Yacute THORN szlig
   agrave aacute acirc atilde auml aring aelig ccedil egrave eacute ecirc euml igrave iacute icirc iuml
   eth ntilde ograve oacute ocirc otilde ouml divide oslash ugrave uacute ucirc uuml yacute thorn yuml`.split(/\s+/);

const NAMED = new Map([
  ...LATIN.map((name, index) => [name, String.fromCharCode(0xa0 + index)] as const),
  ...Object.entries({
    lt: '<',
    gt: '>',
    amp: '&',
    quot: '"',
    apos: "'",
    shy: '',
    ensp: ' ',
    emsp: ' ',
    thinsp: ' ',
    ndash: '\u2013',
    mdash: '\u2014',
    lsquo: '\u2018',
    rsquo: '\u2019',
    sbquo: '\u201a',
    ldquo: '\u201c',
    rdquo: '\u201d',
    bdquo: '\u201e',
    bull: '\u2022',
    hellip: '\u2026',
    lsaquo: '\u2039',
    rsaquo: '\u203a',
    euro: '\u20ac',
    trade: '\u2122',
    OElig: '\u0152',
    oelig: '\u0153',
  }),
]);

function character(code: number): string {
  const isSurrogate = code >= 0xd800 && code <= 0xdfff;
  return code > 0 && code <= 0x10ffff && !isSurrogate ? String.fromCodePoint(code) : '';
}

export const decodeEntities = (text: string) =>
  text.includes('&')
    ? text.replace(
        /&(?:#(\d{1,7})|#x([\da-fA-F]{1,6})|([a-zA-Z][a-zA-Z\d]{1,15}));/g,
        (found, decimal?: string, hex?: string, name?: string) =>
          name === undefined ? character(decimal ? Number(decimal) : parseInt(hex!, 16)) : (NAMED.get(name) ?? found),
      )
    : text;

/** A name without a value is found, too: it would be sought again from each of its letters. */
const ATTRIBUTES = /([^\s=<>/]+)(?:\s*=\s*(?:"([^"]*)"|'([^']*)'))?/g;
const NONE: XmlAttributes = new Map();

function attributesIn(text: string): XmlAttributes {
  if (!text.includes('=')) return NONE;
  const attributes = new Map<string, string>();
  for (const [, name = '', double, single] of text.matchAll(ATTRIBUTES)) {
    const value = double ?? single;
    if (value !== undefined) attributes.set(name, decodeEntities(value));
  }
  return attributes;
}

/** The end of a tag that begins at `start`: the first ">" outside quotes; -1 when there is none. */
function tagEnd(text: string, start: number): number {
  const signs = /["'>]/g;
  signs.lastIndex = start;
  for (let found = signs.exec(text); found; found = signs.exec(text)) {
    if (found[0] === '>') return found.index;
    const close = text.indexOf(found[0], signs.lastIndex);
    if (close < 0) return -1;
    signs.lastIndex = close + 1;
  }
  return -1;
}

/** The end of a document type, whose own part stands in square brackets. */
function doctypeEnd(text: string, start: number): number {
  const signs = /[[\]>]/g;
  signs.lastIndex = start;
  let depth = 0;
  for (let found = signs.exec(text); found; found = signs.exec(text)) {
    if (found[0] === '[') depth++;
    else if (found[0] === ']') depth--;
    else if (depth <= 0) return found.index;
  }
  return -1;
}

/** Where a comment, an instruction or a document type is over; -1 without an end, undefined when there is none. */
function skippedEnd(text: string, start: number): number | undefined {
  const after = (end: number, length: number) => (end < 0 ? -1 : end + length);
  if (text.startsWith('<!--', start)) return after(text.indexOf('-->', start + 4), 3);
  if (text.startsWith('<!', start)) return after(doctypeEnd(text, start + 2), 1);
  if (text.startsWith('<?', start)) return after(text.indexOf('?>', start + 2), 2);
  return undefined;
}

const CDATA = '<![CDATA[';

interface Tag {
  name: string;
  attributes: XmlAttributes;
  opens: boolean;
  closes: boolean;
}

/** Reads what stands between "<" and ">". */
function tagOf(written: string): Tag {
  if (written.startsWith('/')) return { name: written.slice(1).trim(), attributes: NONE, opens: false, closes: true };
  const isEmpty = written.endsWith('/');
  const tag = isEmpty ? written.slice(0, -1) : written;
  const [name = ''] = /^\S*/.exec(tag) ?? [];
  const isNamed = name !== '';
  return { name, attributes: attributesIn(tag.slice(name.length)), opens: isNamed, closes: isNamed && isEmpty };
}

/** Files repeat most of their tags letter by letter. So many are read only once. */
const MOST_KNOWN = 2000;

/**
 * Goes through a text once and tells what it finds. It forgives: what it doesn't know is passed over, and what has no end ends
 * the scan. The text may come in pieces; each text between tags is told whole.
 */
class XmlScan {
  private rest = '';
  private begun = false;
  private stopped = false;
  private skip: SkipTo | undefined;
  private readonly known = new Map<string, Tag>();
  /** With less than this, what is open would still be open, and looking for its end again and again would take for ever. */
  private enough = 0;

  constructor(private readonly handlers: XmlHandlers) {}

  /** Gives whether it wants more. */
  write(piece: string, isLast = false): boolean {
    if (this.stopped) return false;
    this.rest += piece;
    if (!isLast && this.rest.length < this.enough) return true;
    if (!this.begun && this.rest) {
      this.begun = true;
      if (this.rest.startsWith('\ufeff')) this.rest = this.rest.slice(1);
    }
    this.rest = this.rest.slice(this.advance(this.rest, isLast));
    this.enough = this.rest.length * 2;
    this.stopped ||= isLast;
    return !this.stopped;
  }

  /** Takes in what a handler answered. Gives whether the scan goes on. */
  private heed(answer: unknown): boolean {
    if (answer === false) this.stopped = true;
    else if (answer instanceof SkipTo) this.skip = answer;
    return !this.stopped;
  }

  /** Gives where it had to stop for want of more text. */
  private advance(text: string, isLast: boolean): number {
    let at = 0;
    while (at < text.length && !this.stopped) {
      if (this.skip) {
        const { pattern, from } = this.skip;
        pattern.lastIndex = at;
        const found = pattern.exec(text)?.index;
        const start = text.lastIndexOf(from, found);
        // What is sought may have begun already.
        if (found === undefined) return start < at ? Math.max(at, text.length - from.length) : start;
        at = Math.max(at, start);
        this.skip = undefined;
      }
      const start = text.indexOf('<', at);
      if (start < 0 && !isLast) return at;
      if (start !== at) {
        if (!this.heed(this.handlers.text?.(decodeEntities(text.slice(at, start < 0 ? undefined : start)))) || start < 0) break;
        at = start;
        if (this.skip) continue;
      }
      if (!isLast && text.length - start < CDATA.length) return start;
      const end = this.markup(text, start, isLast);
      if (end < 0) return start;
      at = end;
    }
    return at;
  }

  /** Reads what begins with a "<". Gives where it ends, -1 when it doesn't. */
  private markup(text: string, start: number, isLast: boolean): number {
    if (text.startsWith(CDATA, start)) {
      const end = text.indexOf(']]>', start + CDATA.length);
      if (end < 0 && !isLast) return -1;
      const raw = text.slice(start + CDATA.length, end < 0 ? undefined : end);
      if (raw) this.heed(this.handlers.text?.(raw));
      return end < 0 ? text.length : end + 3;
    }
    const skipped = skippedEnd(text, start);
    if (skipped !== undefined) return skipped;
    const near = text.indexOf('>', start);
    let tag = near < 0 ? undefined : this.known.get(text.slice(start + 1, near));
    if (tag) {
      this.tell(tag);
      return near + 1;
    }
    const end = tagEnd(text, start + 1);
    if (end < 0) return -1;
    const written = text.slice(start + 1, end);
    tag = tagOf(written);
    if (this.known.size < MOST_KNOWN) this.known.set(written, tag);
    this.tell(tag);
    return end + 1;
  }

  private tell({ name, attributes, opens, closes }: Tag) {
    if (opens && !this.heed(this.handlers.open?.(name, attributes))) return;
    if (closes) this.heed(this.handlers.close?.(name));
  }
}

export const scanXml = (text: string, handlers: XmlHandlers) => void new XmlScan(handlers).write(text, true);

/** The same bit by bit, for `inPieces`. */
export function* scanPieces(pieces: Iterable<string>, handlers: XmlHandlers): Generator<void, void> {
  const scan = new XmlScan(handlers);
  for (const piece of pieces) {
    if (!scan.write(piece)) return;
    yield;
  }
  scan.write('', true);
}

/** What the office readers know among the additions that a file has in several forms. */
const KNOWN_ADDITIONS = /^(?:wps|wpg|wpc|a14)$/;

/** Office programs write the same words or drawing for newer and for older ones. One form of it takes its place. */
function settleAlternatives({ children }: XmlElement) {
  const alternatives = children.pop() as XmlElement;
  const choices = childrenOf(alternatives, 'mc:Choice');
  const known = choices.find(({ attributes }) => attributes.get('Requires')?.split(' ').every((name) => KNOWN_ADDITIONS.test(name)));
  for (const child of (known ?? childOf(alternatives, 'mc:Fallback'))?.children ?? []) children.push(child);
}

/** Builds the tree of what a scan tells. */
function treeBuilder() {
  const root: XmlElement = { name: '', attributes: NONE, children: [] };
  const path = [root];
  let count = 0;
  const handlers: XmlHandlers = {
    open(name, attributes) {
      if (++count > LIMITS.xmlNodes) throw new FileProblem('too-large', 'The document has too many elements.');
      if (path.length > LIMITS.xmlDepth) throw new FileProblem('damaged', 'The document is nested too deeply.');
      const element: XmlElement = { name, attributes, children: [] };
      path.at(-1)!.children.push(element);
      path.push(element);
    },
    close(name) {
      const index = path.findLastIndex((element) => element.name === name);
      // Setting a list's length takes many times as long.
      if (index <= 0) return;
      while (path.length > index) path.pop();
      if (name === 'mc:AlternateContent') settleAlternatives(path.at(-1)!);
    },
    text(words) {
      // Nothing is left of a soft hyphen.
      if (words) path.at(-1)!.children.push(words);
    },
  };
  const finish = () => {
    const first = root.children.find(isElement);
    if (!first) throw new FileProblem('damaged', 'The document has no content.');
    return first;
  };
  return { handlers, finish };
}

/** The document's outermost element, with all that is in it. */
export function parseXml(text: string): XmlElement {
  const { handlers, finish } = treeBuilder();
  scanXml(text, handlers);
  return finish();
}

type Work = Generator<void, void>;

/** The same bit by bit, for `inPieces`. `within` may end the scan early: then the tree is what was read so far. */
export function* parsePieces(pieces: Iterable<string>, within = (scan: Work) => scan): Generator<void, XmlElement> {
  const { handlers, finish } = treeBuilder();
  yield* within(scanPieces(pieces, handlers));
  return finish();
}

export const isElement = (node: XmlNode): node is XmlElement => typeof node !== 'string';

export const childOf = (element: XmlElement, name: string): XmlElement | undefined =>
  element.children.find((child): child is XmlElement => isElement(child) && child.name === name);

export const childrenOf = (element: XmlElement, name?: string): XmlElement[] =>
  element.children.filter((child): child is XmlElement => isElement(child) && (name === undefined || child.name === name));

export const descend = (element: XmlElement, ...names: string[]): XmlElement | undefined =>
  names.reduce<XmlElement | undefined>((at, name) => at && childOf(at, name), element);

/** All that is below an element, in the order of the document. */
function* below(element: XmlElement): Generator<XmlNode> {
  const left = element.children.toReversed();
  for (let node = left.pop(); node !== undefined; node = left.pop()) {
    yield node;
    if (isElement(node)) for (let index = node.children.length - 1; index >= 0; index--) left.push(node.children[index]!);
  }
}

export function findAll(element: XmlElement, name: string): XmlElement[] {
  const found: XmlElement[] = [];
  for (const node of below(element)) if (isElement(node) && node.name === name) found.push(node);
  return found;
}

export function textOf(element: XmlElement): string {
  let text = '';
  for (const node of below(element)) if (!isElement(node)) text += node;
  return text;
}

/** A name without its prefix. */
export const localName = (name: string) => name.slice(name.indexOf(':') + 1);

/** The element children of this name, whatever prefix the file's writer chose. */
export const localChildren = (element: XmlElement, name: string) =>
  childrenOf(element).filter((child) => localName(child.name) === name);
