import { FileProblem, LIMITS } from '@/foundation/file-kinds/limits';

export type XmlAttributes = ReadonlyMap<string, string>;

export interface XmlElement {
  /** With its prefix, as written. */
  name: string;
  attributes: XmlAttributes;
  children: XmlNode[];
}

export type XmlNode = XmlElement | string;

/** Each may give false to stop the scan. */
export interface XmlHandlers {
  open?(name: string, attributes: XmlAttributes): unknown;
  close?(name: string): unknown;
  text?(text: string): unknown;
}

const NAMED = new Map(
  Object.entries({
    lt: '<',
    gt: '>',
    amp: '&',
    quot: '"',
    apos: "'",
    nbsp: '\u00a0',
    copy: '\u00a9',
    reg: '\u00ae',
    trade: '\u2122',
    mdash: '\u2014',
    ndash: '\u2013',
    hellip: '\u2026',
    middot: '\u00b7',
    rsquo: '\u2019',
    ldquo: '\u201c',
    rdquo: '\u201d',
    laquo: '\u00ab',
    raquo: '\u00bb',
    bull: '\u2022',
    deg: '\u00b0',
    times: '\u00d7',
    shy: '',
    ensp: ' ',
    emsp: ' ',
    thinsp: ' ',
    lsquo: '\u2018',
  }),
);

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

const ATTRIBUTES = /([^\s=<>/]+)\s*=\s*(?:"([^"]*)"|'([^']*)')/g;
const NONE: XmlAttributes = new Map();

function attributesIn(text: string): XmlAttributes {
  if (!text.includes('=')) return NONE;
  const attributes = new Map<string, string>();
  for (const [, name = '', double, single = ''] of text.matchAll(ATTRIBUTES))
    attributes.set(name, decodeEntities(double ?? single));
  return attributes;
}

/** The end of a tag that begins at `start`: the first ">" outside quotes; -1 when there is none. */
function tagEnd(text: string, start: number): number {
  let at = start;
  for (;;) {
    const end = text.indexOf('>', at);
    if (end < 0) return -1;
    const quote = /["']/.exec(text.slice(at, end));
    if (!quote) return end;
    const close = text.indexOf(quote[0], at + quote.index + 1);
    if (close < 0) return -1;
    at = close + 1;
  }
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

/**
 * Goes through a text once and tells what it finds. It forgives: what it doesn't know is passed over, and what has no end ends
 * the scan.
 */
export function scanXml(text: string, { open, close, text: words }: XmlHandlers): void {
  let at = text.startsWith('\ufeff') ? 1 : 0;
  while (at < text.length) {
    const start = text.indexOf('<', at);
    const before = text.slice(at, start < 0 ? undefined : start);
    if (before && words?.(decodeEntities(before)) === false) return;
    if (start < 0) return;

    if (text.startsWith('<![CDATA[', start)) {
      const end = text.indexOf(']]>', start + 9);
      const raw = text.slice(start + 9, end < 0 ? undefined : end);
      if ((raw && words?.(raw) === false) || end < 0) return;
      at = end + 3;
      continue;
    }
    const skipped = skippedEnd(text, start);
    if (skipped !== undefined) {
      if (skipped < 0) return;
      at = skipped;
      continue;
    }

    const end = tagEnd(text, start + 1);
    if (end < 0) return;
    at = end + 1;
    if (text.charAt(start + 1) === '/') {
      if (close?.(text.slice(start + 2, end).trim()) === false) return;
      continue;
    }
    const isEmpty = text.charAt(end - 1) === '/' && end - 1 > start;
    const tag = text.slice(start + 1, isEmpty ? end - 1 : end);
    const [name = ''] = /^\S*/.exec(tag) ?? [];
    if (name === '') continue;
    if (open?.(name, attributesIn(tag.slice(name.length))) === false) return;
    if (isEmpty && close?.(name) === false) return;
  }
}

/** Where a comment, an instruction or a document type is over; -1 without an end, undefined when there is none. */
function skippedEnd(text: string, start: number): number | undefined {
  const after = (end: number, length: number) => (end < 0 ? -1 : end + length);
  if (text.startsWith('<!--', start)) return after(text.indexOf('-->', start + 4), 3);
  if (text.startsWith('<!', start)) return after(doctypeEnd(text, start + 2), 1);
  if (text.startsWith('<?', start)) return after(text.indexOf('?>', start + 2), 2);
  return undefined;
}

/** The document's outermost element, with all that is in it. */
export function parseXml(text: string): XmlElement {
  const root: XmlElement = { name: '', attributes: NONE, children: [] };
  const path = [root];
  let count = 0;
  scanXml(text, {
    open(name, attributes) {
      if (++count > LIMITS.xmlNodes) throw new FileProblem('too-large', 'The document has too many elements.');
      if (path.length > LIMITS.xmlDepth) throw new FileProblem('damaged', 'The document is nested too deeply.');
      const element: XmlElement = { name, attributes, children: [] };
      path.at(-1)!.children.push(element);
      path.push(element);
    },
    close(name) {
      const index = path.findLastIndex((element) => element.name === name);
      if (index > 0) path.length = index;
    },
    text(words) {
      path.at(-1)!.children.push(words);
    },
  });
  const first = root.children.find(isElement);
  if (!first) throw new FileProblem('damaged', 'The document has no content.');
  return first;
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
