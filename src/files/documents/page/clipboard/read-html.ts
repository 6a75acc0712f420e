import { DOMParser as PageParser, Fragment, type ParseRule } from 'prosemirror-model';

import { shiftedSigns, shiftOfStyle } from '@/foundation/raised-signs';

import { schema } from '../schema';
import { toItem } from './listed-paragraphs';
import { inOneLine } from './one-line';

const { nodes } = schema;

/** What an element holds, in the look that it gives to it. */
function blocksIn(element: HTMLElement): Fragment {
  const [page, frame] = [element.ownerDocument.createElement('div'), element.ownerDocument.createElement('div')];
  frame.setAttribute('style', element.getAttribute('style') ?? '');
  frame.append(...element.childNodes);
  page.append(frame);
  return parser.parse(page).content;
}

/** A cell has one line. */
const inCell = (cell: HTMLElement) => Fragment.from(nodes.paragraph!.create(null, inOneLine(blocksIn(cell))));

/** An item begins with plain words. */
function inItem(item: HTMLElement): Fragment {
  const blocks = blocksIn(item);
  const first = blocks.firstChild!;
  if (first.type === nodes.paragraph) return blocks;
  const words = nodes.paragraph!.create(null, first.type === nodes.heading ? first.content : null);
  return first.type === nodes.heading ? blocks.replaceChild(0, words) : blocks.addToStart(words);
}

const CONTENT: Record<string, (element: HTMLElement) => Fragment> = { table_cell: inCell, table_header: inCell, list_item: inItem };

/** Looks that are only styles. Not in the schema: browsers leave such styles where one deletes between two blocks. */
const LOOKS: ParseRule[] = [
  { style: 'font-weight', mark: 'strong', getAttrs: (weight) => /^(?:bold|bolder|[6-9]00)$/.test(weight) && null },
  { style: 'font-weight', getAttrs: (weight) => /^(?:normal|400)$/.test(weight) && null, clearMark: ({ type }) => type.name === 'strong' },
  { style: 'text-decoration', mark: 'strike', getAttrs: (line) => line.includes('line-through') && null },
];

/** Reads what the schema does, and makes the rest of it fit. */
const parser = new PageParser(schema, [
  ...LOOKS,
  ...PageParser.fromSchema(schema).rules.map((rule) => {
    const getContent = 'node' in rule && CONTENT[rule.node!];
    return getContent ? { ...rule, getContent: (element: globalThis.Node) => getContent(element as HTMLElement) } : rule;
  }),
]);

/** In its own document, which loads no pictures. */
const rename = (element: Element, tag: string) => {
  const other = element.ownerDocument.createElement(tag);
  other.append(...element.childNodes);
  element.replaceWith(other);
  return other;
};

/** Spreadsheets say what their cells look like in a sheet of styles, which stays behind. */
function takeStyles(page: HTMLElement) {
  const sheets = [...page.ownerDocument.querySelectorAll('style')].map(({ sheet }) => sheet);
  const rules = sheets.flatMap((sheet) => [...(sheet?.cssRules ?? [])]).filter((rule) => rule instanceof CSSStyleRule);
  for (const { selectorText, style } of rules.reverse())
    // Not through the element's own style, which forgets what browsers don't know.
    for (const element of page.querySelectorAll(selectorText)) element.setAttribute('style', `${style.cssText};${element.getAttribute('style') ?? ''}`);
}

const LINES = 'div, p, li, tr';

/** Code as one text: its lines may be elements, or end in one. */
function keepLines(code: Element) {
  for (const end of code.querySelectorAll('br')) end.replaceWith('\n');
  for (const line of code.querySelectorAll(LINES)) {
    if (line.nextSibling && !line.textContent.endsWith('\n')) line.append('\n');
    line.replaceWith(...line.childNodes);
  }
  let last: ChildNode | null = code.lastChild;
  while (last?.lastChild) last = last.lastChild;
  if (last) last.textContent = last.textContent!.trimEnd();
}

/** Code that only its letters tell, as in the windows of code editors. */
function nameCode(element: HTMLElement) {
  const { fontFamily, whiteSpace } = element.style;
  if (!/mono|consolas|courier|menlo/i.test(fontFamily) || element.closest('pre, code')) return;
  const hasLines = element.querySelector(`${LINES}, br`) !== null || element.textContent.includes('\n');
  if (hasLines && whiteSpace.startsWith('pre')) rename(element, 'pre');
  else if (!hasLines && element.matches('span')) rename(element, 'code');
}

/** A table that only lays out a page, or frames a single cell, gives way to what it holds. */
function withoutFrame(table: HTMLElement) {
  const cells = [...table.querySelectorAll('td, th')].filter((cell) => cell.closest('table') === table);
  if (cells.length !== 1 && !table.querySelector('table') && table.getAttribute('role') !== 'presentation') return;
  table.replaceWith(...cells.map((cell) => rename(cell, 'div')));
}

/** The boxes of tasks on web pages, in replies and in other editors. */
const BOXES = 'li :is(input[type=checkbox], [role=img][aria-label="To do"], [role=img][aria-label=Done], img[aria-roledescription=checkbox])';

function checkItem(box: HTMLElement) {
  const item = box.closest('li')!;
  item.dataset.checked = String(box.hasAttribute('checked') || box.ariaLabel === 'Done' || item.ariaChecked === 'true');
  box.remove();
}

const TASK = /^\s*(?:\[([ x])\]|([☐☑☒]))\s+/iu;

/** Notes write the boxes of tasks as signs. */
function checkSign(item: HTMLElement) {
  const words = item.ownerDocument.createTreeWalker(item, NodeFilter.SHOW_TEXT).nextNode();
  const [sign, mark, box] = TASK.exec(words?.nodeValue ?? '') ?? [];
  if (!sign) return;
  item.dataset.checked = String(mark ? mark !== ' ' : box !== '☐');
  words!.nodeValue = words!.nodeValue!.slice(sign.length);
}

/** Two line ends in a row part paragraphs, as a block between them does. */
const partParagraphs = (end: HTMLElement) => {
  const before = end.previousSibling;
  if (!(before instanceof HTMLElement) || before.localName !== 'br' || end.closest('pre, td, th')) return;
  before.remove();
  end.replaceWith(end.ownerDocument.createElement('div'));
};

const SHIFTED = 'sup, sub, span[style*="vertical-align"]';

function shiftOf(element: Element) {
  const { localName } = element;
  if (localName === 'sup' || localName === 'sub') return localName;
  return element.matches(SHIFTED) ? shiftOfStyle(element.getAttribute('style')!) : undefined;
}

/** A document has no raised or lowered words, but signs of that kind. */
function shiftWords(element: HTMLElement) {
  const shift = shiftOf(element);
  const all = element.textContent;
  if (!shift || shiftedSigns(shift, all) === all) return;
  for (let outer = element.parentElement; outer; outer = outer.parentElement) if (shiftOf(outer)) return;
  const words = element.ownerDocument.createTreeWalker(element, NodeFilter.SHOW_TEXT);
  while (words.nextNode()) words.currentNode.nodeValue = shiftedSigns(shift, words.currentNode.nodeValue!);
}

/** What other programs write, and what it becomes before it is read. */
const HABITS: [selector: string, mend: (element: HTMLElement) => void][] = [
  // Blanks that were hardened for the way.
  ['span.Apple-converted-space, span:not([class], [style])', (span) => span.textContent === '\u00a0' && span.replaceWith(' ')],
  [SHIFTED, shiftWords],
  ['p[style*="mso-list"]', toItem],
  ['caption', (title) => title.closest('table')!.before(rename(title, 'p'))],
  ['table', withoutFrame],
  [BOXES, checkItem],
  ['li:not([data-checked])', checkSign],
  // Team chats write the gap between paragraphs as an element of its own.
  ['[data-stringify-type=paragraph-break]', (gap) => gap.replaceWith(gap.ownerDocument.createElement('div'))],
  ['div, span', nameCode],
  ['pre', keepLines],
  // Headings are bold by themselves.
  [':is(h1, h2, h3, h4, h5, h6, th), :is(h1, h2, h3, h4, h5, h6, th) *', (heading) => void heading.style.removeProperty('font-weight')],
  // The end of a block is one already.
  [':is(body, div, p, li, td, th) > br:last-child', (end) => !end.nextSibling?.textContent?.trim() && end.remove()],
  ['br + br', partParagraphs],
  ['a[href]', (link) => /^(?:https?|mailto|tel|sms):|^[#/]/i.test(link.getAttribute('href')!) || link.removeAttribute('href')],
  ['p', (blank) => !blank.textContent.trim() && !blank.querySelector('img') && blank.remove()],
];

/** Only what is on the web can be found again. */
const isOnWeb = (picture: Element) => /^https?:/i.test(picture.getAttribute('src') ?? '');

/** A page as blocks. `lacksPictures`: some lie on the disk of another program, or are nothing but their own bytes. */
export function readHtml(page: HTMLElement): { content: Fragment; lacksPictures: boolean } {
  takeStyles(page);
  const lost = [...page.querySelectorAll('img')].filter((picture) => !isOnWeb(picture) && !picture.matches(BOXES));
  for (const picture of lost) picture.remove();
  for (const [selector, mend] of HABITS) for (const element of page.querySelectorAll<HTMLElement>(selector)) mend(element);
  const isBlank = !page.textContent.trim() && !page.querySelector('img, hr');
  return { content: isBlank ? Fragment.empty : parser.parse(page).content, lacksPictures: lost.length > 0 };
}
