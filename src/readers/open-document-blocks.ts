/*
 * Turns the elements of an OpenDocument text or slide into blocks of Markdown. textContext comes
 * first and gathers the looks of words and the levels of lists; blocksOf then walks the elements
 * and has withLists join the lines of lists. The context changes during the walk: numbers of lists
 * and headings count up, and boxes found inside a paragraph are put aside until boxesOf takes them
 * out. Elements therefore have to be read once and in the order of the document.
 */
import { attempt } from '@/foundation/attempt';
import { FileProblem, LIMITS } from '@/foundation/file-kinds/limits';

import { cellOf, heading, table, withLists, type ListLine } from './block-markdown';
import { formulaSigns } from './formula-signs';
import { link } from './inline-markdown';
import { afterNumber, countItem, numberedLine, type ListCounts, type ListLevel, type ListLevels } from './list-numbers';
import { memberPicture } from './member-picture';
import { memberTree } from './member-tree';
import { CONTENT, shiftAt } from './open-document';
import type { Page } from './page';
import { oneLine, plainParagraph, StyledWords, type WordLook } from './styled-words';
import { childOf, childrenOf, findAll, isElement, localName, parseXml, type XmlElement } from './xml';
import type { Archive } from './zip';
import { resolveZipPath } from './zip-path';

/** What the blocks of a text or a slide need of their file. */
export interface TextContext {
  archive: Archive;
  page: Page;
  /** By the names of styles. */
  looks: ReadonlyMap<string, WordLook>;
  /** By the names of list styles. */
  lists: ReadonlyMap<string, ListLevels>;
  /** The last numbers of the lists so far, by their own names and by those of their styles. */
  lastNumbers: Map<string, ListCounts>;
  /**
   * One count for all headings of the file, apart from those inside lists, which take the numbers
   * of their list.
   */
  chapters: ListCounts;
  /** Boxes of text that hang on the paragraph which is being read. */
  boxes: XmlElement[];
}

/** The name for the list style of headings, which has none. */
const CHAPTERS = '';
const NO_LEVELS: ListLevels = new Map();

const FORMATS = new Map([
  ['1', 'decimal'],
  ['a', 'lowerLetter'],
  ['A', 'upperLetter'],
  ['i', 'lowerRoman'],
  ['I', 'upperRoman'],
]);

/** With the depth that it is for. */
function levelOf({ name, attributes }: XmlElement): [number, ListLevel] {
  // Levels count from 1 in the file and from 0 in the map, hence the level - 1 that is returned.
  const level = Number(attributes.get('text:level')) || 1;
  const start = Number(attributes.get('text:start-value') ?? 1);
  // The picture of a bullet isn't read; a plain bullet stands for it.
  const sign = attributes.get('text:bullet-char') ?? (name.endsWith('-image') ? '•' : undefined);
  if (sign !== undefined) return [level - 1, { format: 'bullet', pattern: sign, start }];
  const shown = Math.min(Math.max(Number(attributes.get('text:display-levels')) || 1, 1), level);
  // Level 3 that shows 2 levels gives "%2.%3": the pattern ends with its own level and begins as
  // many before as are shown. The clamp above keeps it from reaching below %1.
  const numbers = Array.from({ length: shown }, (_, index) => `%${level - shown + index + 1}`).join('.');
  const pattern = (attributes.get('style:num-prefix') ?? '') + numbers + (attributes.get('style:num-suffix') ?? '');
  // Without a format the numbers are decimal; one that FORMATS doesn't have gives none.
  return [level - 1, { format: FORMATS.get(attributes.get('style:num-format') ?? '1') ?? 'none', pattern, start }];
}

/**
 * Negative numbers pass through, so callers that need at least 1 clamp the result.
 */
const numberOf = (element: XmlElement, name: string) => Number(element.attributes.get(name)) || 1;

/** A text can be read without them. */
function* sharedStyles(archive: Archive): Generator<void, XmlElement | undefined> {
  try {
    return yield* memberTree(archive, 'styles.xml');
  } catch (failure) {
    // Only a problem of the file is passed over. Any other failure is thrown on, so that it isn't
    // mistaken for a file without styles.
    if (failure instanceof FileProblem) return undefined;
    throw failure;
  }
}

/** The styles of the file itself, and those that it shares under names. */
export function* textContext(archive: Archive, root: XmlElement, page: Page): Generator<void, TextContext> {
  const looks = new Map<string, WordLook>();
  const lists = new Map<string, ListLevels>();
  const named = yield* sharedStyles(archive);
  // The file's own styles come last, so that they replace shared ones of the same name in the
  // maps.
  const styles = [named && childOf(named, 'office:styles'), childOf(root, 'office:automatic-styles')];
  for (const style of styles.flatMap((group) => (group ? childrenOf(group) : []))) {
    const name = style.attributes.get('style:name') ?? '';
    const properties = style.name === 'style:style' && childOf(style, 'style:text-properties');
    // Looks of paragraph styles are left out, as the map is there for the spans within a
    // paragraph.
    if (properties && style.attributes.get('style:family') !== 'paragraph') looks.set(name, lookOf(properties));
    if (style.name === 'text:list-style') lists.set(name, new Map(childrenOf(style).map(levelOf)));
    else if (style.name === 'text:outline-style') lists.set(CHAPTERS, new Map(childrenOf(style).map(levelOf)));
  }
  return { archive, page, looks, lists, lastNumbers: new Map(), chapters: [], boxes: [] };
}

function lookOf({ attributes }: XmlElement): WordLook {
  const line = attributes.get('style:text-line-through-style') ?? attributes.get('style:text-line-through-type');
  return {
    bold: attributes.get('fo:font-weight') === 'bold',
    italic: attributes.get('fo:font-style') === 'italic',
    struck: line !== undefined && line !== 'none',
    shift: shiftAt(attributes.get('style:text-position')),
  };
}

const MOST_BLANKS = 80;

function pictureOf(frame: XmlElement, { archive, page }: TextContext): string {
  const address = childOf(frame, 'draw:image')?.attributes.get('xlink:href');
  // An address with a scheme, such as https:, lies outside the archive and gives no picture.
  if (!address || /^[a-z][a-z\d+.-]*:/i.test(address)) return '';
  return memberPicture(page, archive, resolveZipPath(CONTENT, address));
}

/** A longer object is a chart. */
const MOST_FORMULA = 65_536;

/** A formula lies in a member of its own. */
function formulaOf(frame: XmlElement, { archive }: TextContext): string {
  const address = childOf(frame, 'draw:object')?.attributes.get('xlink:href');
  const formula = attempt(() => {
    const text = address && archive.text(resolveZipPath(CONTENT, `${address}/content.xml`), MOST_FORMULA);
    return text ? parseXml(text) : undefined;
  });
  // An object whose root isn't math gives an empty string, on which the callers turn to the
  // frame's picture.
  return formula && localName(formula.name) === 'math' ? formulaSigns(formula).trim() : '';
}

/**
 * Writes into words and calls itself for nested elements. The look is handed down as an argument,
 * so the text after a span has the outer look again.
 */
function addInline(element: XmlElement, words: StyledWords, look: WordLook, context: TextContext) {
  for (const child of element.children) {
    if (!isElement(child)) {
      words.add(oneLine(child), look);
      continue;
    }
    switch (child.name) {
      case 'text:span': {
        const own = context.looks.get(child.attributes.get('text:style-name') ?? '');
        const { bold, italic, struck, shift } = look;
        // Bold, italic and struck add up over nested spans, while the shift of an inner span
        // replaces the outer one.
        const both = { bold: bold || own?.bold, italic: italic || own?.italic, struck: struck || own?.struck, shift: own?.shift ?? shift };
        addInline(child, words, both, context);
        break;
      }
      case 'text:a': {
        // The label is collected apart, since the link has to be put around its finished Markdown.
        const label = new StyledWords();
        addInline(child, label, look, context);
        words.addMarkdown(link(label.markdown, child.attributes.get('xlink:href') ?? ''));
        break;
      }
      case 'text:s':
        // A count of 5000 gives 80 blanks; a missing, zero or negative one gives 1.
        words.add(' '.repeat(Math.min(Math.max(numberOf(child, 'text:c'), 1), MOST_BLANKS)), look);
        break;
      case 'text:tab':
        words.add(' ', look);
        break;
      case 'text:line-break':
        words.add('\n', look);
        break;
      case 'draw:frame':
        // A box or a table is made of blocks, which can't stand inside a line, so it waits in the
        // context.
        if (childOf(child, 'draw:text-box') || childOf(child, 'table:table')) context.boxes.push(child);
        else {
          // The formula goes first because a frame can hold a picture of it as well, and the signs
          // would otherwise be lost.
          const formula = formulaOf(child, context);
          if (formula) words.add(formula, look);
          else words.addMarkdown(pictureOf(child, context));
        }
        break;
      case 'text:note':
      case 'office:annotation':
        break;
      default:
        // Other shapes wait like boxes. What draw:a encloses is read in place.
        if (child.name.startsWith('draw:') && child.name !== 'draw:a') context.boxes.push(child);
        else addInline(child, words, look, context);
    }
  }
}

/**
 * May leave boxes in the context, so callers have to run boxesOf before they go on to the next
 * paragraph.
 */
function inlineText(element: XmlElement, context: TextContext): string {
  const words = new StyledWords();
  addInline(element, words, {}, context);
  return words.markdown;
}

/** Of an item only the first paragraph has a number. A list within another follows its style, unless it has one of its own. */
function* listPieces(element: XmlElement, context: TextContext, counts: ListCounts, depth = 0, outer = ''): Generator<string | ListLine, void> {
  const style = element.attributes.get('text:style-name') ?? outer;
  const levels = context.lists.get(style) ?? NO_LEVELS;
  for (const item of childrenOf(element)) {
    let isNumbered = item.name === 'text:list-item';
    const start = item.attributes.get('text:start-value');
    for (const part of childrenOf(item)) {
      // Nested lists share the counts, one level deeper, so that a pattern such as "%1.%2" can
      // show the number of the outer item.
      if (part.name === 'text:list') yield* listPieces(part, context, counts, depth + 1, style);
      if (part.name !== 'text:p' && part.name !== 'text:h') continue;
      // The item is counted before its text is known, so an empty first paragraph uses up a number
      // too. A start value that is no number becomes 0.
      const number = isNumbered ? countItem(counts, levels, depth, start === undefined ? undefined : Number(start) || 0) : '';
      isNumbered = false;
      const text = inlineText(part, context);
      yield* boxesOf(context);
      if (text.trim() === '') yield '';
      else yield part.name === 'text:h' ? headingOf(part, afterNumber(number, text)) : numberedLine(depth, number, text);
    }
  }
}

/** A list may go on with the numbers of an earlier one. */
function* wholeList(element: XmlElement, context: TextContext): Generator<string | ListLine, void> {
  const { attributes } = element;
  // The prefix keeps names of styles apart from the ids of lists, as both are keys of the same
  // map.
  const style = `style ${attributes.get('text:style-name')}`;
  const earlier = attributes.get('text:continue-list') ?? (attributes.get('text:continue-numbering') === 'true' ? style : '');
  // A copy, so that the earlier list keeps its last numbers for others that go on from it.
  const counts = [...(context.lastNumbers.get(earlier) ?? [])];
  // Both keys get the same array, which is still to be counted up by listPieces. The map thus
  // holds the last numbers once the list is read.
  context.lastNumbers.set(style, counts).set(attributes.get('xml:id') ?? style, counts);
  yield* listPieces(element, context, counts);
}

/** What lies under a merged cell stays empty, so that the others keep to their columns. */
function cellsOf(row: XmlElement, context: TextContext): string[] {
  return childrenOf(row).flatMap((cell) => {
    if (cell.name === 'table:table-cell') return [cellOf([...blocksOf(cell, context)])];
    if (cell.name !== 'table:covered-table-cell') return [];
    // A covered cell repeated 2 times gives two empty texts. The upper bound keeps a huge count in
    // the file from filling the memory.
    const count = Math.min(Math.max(numberOf(cell, 'table:number-columns-repeated'), 1), LIMITS.sheetColumns);
    return Array<string>(count).fill('');
  });
}

function tableOf(element: XmlElement, context: TextContext): string {
  // A row with nothing but covered cells would come out blank, so it is dropped.
  const rows = findAll(element, 'table:table-row').filter((row) => childOf(row, 'table:table-cell'));
  return table(rows.map((row) => cellsOf(row, context)));
}

function* boxesOf(context: TextContext): Generator<string, void> {
  // The boxes are taken out before they are read. Their own paragraphs call this function again,
  // and would otherwise find the same boxes without end.
  const boxes = context.boxes.splice(0);
  if (boxes.length > 0) yield* withLists(piecesOf(boxes, context));
}

/**
 * Tables of contents, forms, and what a speaker wrote down are left out. What shows nothing is an empty block. Texts in boxes
 * come before the paragraph that they hang on.
 */
function* piecesOf(elements: readonly XmlElement[], context: TextContext): Generator<string | ListLine, void> {
  for (const element of elements) {
    // Once the page is clipped, further elements would be read in vain.
    if (context.page.clipped) return;
    if (element.name === 'text:list') yield* wholeList(element, context);
    else if (element.name === 'draw:frame') {
      yield formulaOf(element, context) || pictureOf(element, context);
      for (const part of childrenOf(element)) {
        if (part.name === 'draw:text-box') yield* piecesOf(childrenOf(part), context);
        else if (part.name === 'table:table') yield tableOf(part, context);
      }
    } else if (element.name === 'text:section' || element.name.startsWith('draw:')) yield* piecesOf(childrenOf(element), context);
    else {
      // Building the block is what collects its boxes, so it has to happen before boxesOf, though
      // the block is yielded after them.
      const block = blockOf(element, context);
      yield* boxesOf(context);
      yield block;
    }
  }
}

export const blocksOf = (element: XmlElement, context: TextContext) => withLists(piecesOf(childrenOf(element), context));

const outlineLevel = (element: XmlElement) => Math.max(numberOf(element, 'text:outline-level'), 1);

const headingOf = (element: XmlElement, text: string) => heading(outlineLevel(element), text);

function blockOf(element: XmlElement, context: TextContext): string {
  switch (element.name) {
    case 'text:h': {
      const text = inlineText(element, context);
      const isCounted = element.attributes.get('text:is-list-header') !== 'true';
      // Depths count from 0 here, so a heading of level 2 is counted at depth 1. An empty heading
      // is counted as well, though it shows nothing.
      const number = isCounted ? countItem(context.chapters, context.lists.get(CHAPTERS) ?? NO_LEVELS, outlineLevel(element) - 1) : '';
      return text.trim() && headingOf(element, afterNumber(number, text));
    }
    case 'text:p':
      return plainParagraph(inlineText(element, context));
    case 'table:table':
      return tableOf(element, context);
    default:
      return '';
  }
}
