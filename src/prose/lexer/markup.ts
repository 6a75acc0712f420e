import { shiftedSigns, type Shift } from '@/foundation/raised-signs';

/** Elements that mark up the words around them. */
const ELEMENTS: ReadonlySet<string> = new Set(
  `a abbr acronym article aside audio b bdi bdo big blockquote body br canvas caption center cite code col colgroup dd
  del details dfn div dl dt em embed fieldset figcaption figure font footer form h1 h2 h3 h4 h5 h6 head header hr html
  i iframe img ins kbd legend li link main mark meta nav nobr noscript ol optgroup p picture pre q rp rt ruby s samp
  script section small span strike strong style sub summary sup svg table tbody td textarea tfoot th thead tr tt u ul
  var video wbr`.split(/\s+/),
);

/**
 * Elements named like what people put into angle brackets to be filled in: "Dear <title> <name>". They are elements
 * when they have attributes.
 */
const WORDS: ReadonlySet<string> = new Set(
  `address area base button data datalist dialog dir input label map menu meter object option output param progress
  search select slot source template time title track`.split(/\s+/),
);

const COMMENT_OR_TAG = /<!--(?:-?>|[\s\S]*?-->)|<(\/?)([a-z][a-z\d]*)(\s[^<>]*)?\/?>/gi;

/** What stands in a tag, unlike in "if a<b and c>d". */
const ATTRIBUTES =
  /^(?:\s*|[^=]*\w\s*=[\s\S]*|(?:\s+(?:async|autoplay|checked|controls|defer|disabled|hidden|loop|muted|open|reversed))+\s*)\/?$/i;

/** Elements without an end. */
const SINGLE = /^(?:br|hr|img|wbr|col|meta|link)$/;

/**
 * Whether a sentence speaks of an element, as in "put it into a <div>, then": it stands among words like one of them,
 * and has no counterpart.
 */
function isSpokenOf(text: string, index: number, found: string, element: string): boolean {
  if (SINGLE.test(element) || !/[\p{L}\d,:;] $/u.test(text.slice(Math.max(0, index - 2), index))) return false;
  const end = index + found.length;
  if (!/^(?:[.,;:!?)]| (?=\S))/.test(text.slice(end, end + 2))) return false;
  const counterpart = new RegExp(found.startsWith('</') ? `<${element}[\\s>]` : `</${element}\\s*>`, 'i');
  return !counterpart.test(found.startsWith('</') ? text.slice(0, index) : text.slice(end));
}

interface Markup {
  index: number;
  text: string;
  /** None for a comment. */
  element?: string;
  isEnd: boolean;
}

/** The elements and comments of a text. What else stands in angle brackets are words. */
export function* markupIn(text: string): Generator<Markup> {
  const opened = new Set<string>();
  for (const { 0: found, 1: slash, 2: name, 3: attributes = '', index } of text.matchAll(COMMENT_OR_TAG)) {
    const element = name?.toLowerCase();
    if (element !== undefined) {
      if (WORDS.has(element)) {
        if (attributes.includes('=')) opened.add(element);
        if (!opened.has(element)) continue;
      } else if (!ELEMENTS.has(element) || !ATTRIBUTES.test(attributes)) continue;
      // The type in "List<A>".
      if (/^[A-Z]$/.test(name!) && /\w/.test(text.charAt(index - 1))) continue;
      if (!attributes && isSpokenOf(text, index, found, element)) continue;
    }
    yield { index, text: found, element, isEnd: slash === '/' };
  }
}

const PARTS = /^(?:article|aside|blockquote|caption|center|d[dlt]|details|div|figcaption|figure|footer|h[1-6r]|header|main|nav|ol|p|section|summary|table|ul)$/;

/** What parts the words on both sides of a tag in plain text. */
function partedBy({ element = '', isEnd }: Markup): string {
  if (element === 'li') return isEnd ? '' : '\n• ';
  if (element === 'td' || element === 'th') return isEnd ? '\u2003' : '';
  return (element === 'br' || element === 'tr' ? !isEnd : PARTS.test(element)) ? '\n' : '';
}

/** The words of HTML, with its lines, items and cells apart. */
export function stripTags(text: string): string {
  if (!text.includes('<')) return text;
  let stripped = '';
  let end = 0;
  let shift: Shift | undefined;
  const add = (words: string) => {
    const line = words.replace(/(?<!\s)\s*\n\s*/g, ' ');
    stripped += shift ? shiftedSigns(shift, line) : /[\n\u2003]$/.test(stripped) ? line.trimStart() : line;
  };
  for (const part of markupIn(text)) {
    add(text.slice(end, part.index));
    const parted = partedBy(part);
    stripped = parted && stripped ? stripped.trimEnd() + parted : stripped + parted;
    if (part.element === 'sub' || part.element === 'sup') shift = part.isEnd ? undefined : part.element;
    end = part.index + part.text.length;
  }
  add(text.slice(end));
  return stripped;
}

const VALUE = `(?:"[^"]*"|'[^']*'|[^\\s"'<>]+)`;
const OPEN_ATTRIBUTES = new RegExp(
  `^\\s+(?:[\\w:-]+\\s*=\\s*${VALUE}\\s+)*(?:[\\w:-]*|[\\w:-]+\\s*=\\s*(?:"[^"]*|'[^']*|${VALUE})?)\\s*/?$`,
);

/** Whether words that begin with "<" and have no ">" yet may become markup or an address. */
export function mayBecomeMarkup(words: string): boolean {
  if (words.startsWith('<!--') || '<!--'.startsWith(words) || /^<(?:https?|mailto):\S*$/i.test(words)) return true;
  const [found, name = ''] = /^<\/?([a-z\d]*)/i.exec(words)!;
  const element = name.toLowerCase();
  const rest = words.slice(found.length);
  if (rest) return (ELEMENTS.has(element) || WORDS.has(element)) && (rest === '/' || OPEN_ATTRIBUTES.test(rest));
  return [...ELEMENTS, 'https', 'mailto'].some((known) => known.startsWith(element));
}
