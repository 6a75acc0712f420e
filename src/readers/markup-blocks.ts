/*
 * Turns a parsed element tree into Markdown blocks, given out one by one as the caller asks for
 * them. `blocks` walks the children of an element and asks `blockOf` what each makes; nodes that
 * make no block gather as loose ones and become a paragraph before the next block. Sections
 * dissolve into the blocks within them, so nesting alone leaves no trace. Text within a block goes
 * through `inline`, which hands a look down the tree, adding to it at each element, and collects
 * the words in one `StyledWords`.
 */
import { LIMITS } from '@/foundation/file-kinds/limits';
import { shiftOfStyle, type Shift } from '@/foundation/raised-signs';

import { cellOf, fenced, heading, list, table, type ListLine } from './block-markdown';
import { formulaSigns } from './formula-signs';
import { link } from './inline-markdown';
import { plainParagraph, StyledWords, type WordLook } from './styled-words';
import { isElement, localName, textOf, type XmlElement, type XmlNode } from './xml';

/** Gives the Markdown for a picture; nothing for one that can't be shown. */
export type PictureResolver = (address: string, alt: string) => string;

interface Options {
  picture: PictureResolver;
  /** By the names of classes. */
  shifts: ReadonlyMap<string, Shift>;
}

const wordsIn = (names: string): ReadonlySet<string> => new Set(names.split(/\s+/));

/**
 * Both `blocks` and `write` skip these with all they hold. Names must be in lower case, as
 * `nameOf` gives them.
 */
const LEFT_OUT = wordsIn(
  `script style head title iframe object embed form input button select textarea audio video canvas nav template noscript link
  meta`,
);
const PARAGRAPHS = wordsIn('p figcaption dt dd');
const SECTIONS = wordsIn('div section article main body figure aside header footer dl center');
/** Words in these don't run on from those before. */
const APART = /^(?:p|figcaption|d[dlt]|ul|ol|li|h[1-6]|blockquote|pre|table|tr|t[dh]|div|section|article|aside|figure)$/;
const ITALIC = wordsIn('em i cite');
const BOLD = wordsIn('strong b');
const STRUCK = wordsIn('del s strike');
const CODE = wordsIn('code kbd tt');

/** Quotes within quotes within quotes are one. */
const DEEPEST_QUOTE = 8;

const nameOf = ({ name }: XmlElement) => localName(name).toLowerCase();
const isList = (node: XmlNode) => isElement(node) && /^[uo]l$/.test(nameOf(node));
const isNumbered = (element: XmlElement) => nameOf(element) === 'ol';
const isLeftOut = (element: XmlElement) => LEFT_OUT.has(nameOf(element));

class MarkupReader {
  constructor(private readonly options: Options) {}

  /** What an element makes of the words in it. */
  private lookIn(element: XmlElement, look: WordLook): WordLook {
    // Looks add up: words in `<b><i>` are bold and italic. A tag that has a look of its own
    // settles the matter, so its class and style are not asked.
    const name = nameOf(element);
    if (ITALIC.has(name)) return { ...look, italic: true };
    if (BOLD.has(name)) return { ...look, bold: true };
    if (STRUCK.has(name)) return { ...look, struck: true };
    if (name === 'sup' || name === 'sub') return { ...look, shift: name };
    // A paragraph may lie anywhere.
    if (APART.test(name)) return look;
    const { attributes } = element;
    // The first class with a known shift wins, and the style counts only when no class has one.
    const named = attributes.get('class')?.split(/\s+/).map((each) => this.options.shifts.get(each)).find(Boolean);
    const shift = named ?? shiftOfStyle(attributes.get('style') ?? '');
    return shift ? { ...look, shift } : look;
  }

  /**
   * Starts its own `StyledWords`, so that a label, cell or list line comes out apart from the text
   * around it.
   */
  private inline(nodes: readonly XmlNode[], look: WordLook = {}, inLink = false): string {
    const words = new StyledWords();
    this.write(words, nodes, look, inLink);
    return words.markdown;
  }

  private write(words: StyledWords, nodes: readonly XmlNode[], look: WordLook, inLink: boolean) {
    for (const node of nodes) {
      // No-break spaces are not among these signs and stay as they are.
      if (!isElement(node)) words.add(node.replace(/[ \t\r\n\f]+/g, ' '), look);
      else if (!isLeftOut(node)) this.writeElement(words, node, look, inLink);
    }
  }

  private writeElement(words: StyledWords, element: XmlElement, around: WordLook, inLink: boolean) {
    const look = this.lookIn(element, around);
    const { attributes, children } = element;
    const name = nameOf(element);
    const attribute = (key: string) => attributes.get(key) ?? '';
    if (name === 'math') words.add(formulaSigns(element).trim(), look);
    else if (CODE.has(name)) {
      // A backtick would end the code span early, so "a`b" is written as "a'b". Line breaks become
      // blanks, and code of nothing but blanks is dropped.
      const code = textOf(element).replace(/\s+/g, ' ').replaceAll('`', "'");
      if (code.trim()) words.addMarkdown(`\`${code}\``);
    } else if (name === 'a' && !inLink) {
      // Markdown has no links within links: with `inLink` set, an inner `a` falls through to the
      // last branch and gives just its words.
      const label = this.inline(children, look, true);
      const linked = link(label, attribute('href'));
      // Words that lead nowhere belong to those around them.
      if (linked === label) this.write(words, children, look, true);
      else words.addMarkdown(linked);
    } else if (name === 'br') words.add('\n', look);
    else if (name === 'img') words.addMarkdown(this.options.picture(attribute('src'), attribute('alt')));
    else if (name === 'image') words.addMarkdown(this.options.picture(attribute('xlink:href') || attribute('href'), ''));
    else {
      // Without these blanks, `<div>a</div><div>b</div>` within a line would read "ab".
      const gap = APART.test(name) ? ' ' : '';
      words.add(gap, look);
      this.write(words, children, look, inLink);
      words.add(gap, look);
    }
  }

  private paragraph(nodes: readonly XmlNode[]): string {
    return plainParagraph(this.inline(nodes).trim());
  }

  private listLines(element: XmlElement, depth: number): ListLine[] {
    const numbered = isNumbered(element);
    // Goes to the first item that has text and is then cleared; later items have no number unless
    // they carry a `value`. With start="5", three plain items get 5, undefined, undefined.
    let start = Number(element.attributes.get('start')) || undefined;
    return element.children.filter(isElement).flatMap((child) => {
      if (isList(child)) return this.listLines(child, depth + 1);
      if (nameOf(child) !== 'li') return [];
      const text = this.inline(child.children.filter((node) => !isList(node))).trim();
      const deeper = child.children.filter(isElement).filter(isList).flatMap((inner) => this.listLines(inner, depth + 1));
      // An item that holds only a list makes no line, yet the lines of that list keep their
      // greater depth.
      if (!text) return deeper;
      const number = Number(child.attributes.get('value')) || start;
      start = undefined;
      return [{ depth, numbered, number, text }, ...deeper];
    });
  }

  private rows(element: XmlElement): string[][] {
    /** For how many rows more each column is taken by a cell from above. */
    const taken: number[] = [];
    return element.children.filter(isElement).flatMap((child) => {
      const name = nameOf(child);
      if (/^t(?:head|body|foot)$/.test(name)) return this.rows(child);
      const cells = name === 'tr' ? child.children.filter(isElement) : [];
      // Each call of `rows` has its own `taken`, so a cell merged downwards in a `thead` does not
      // reach into the `tbody`.
      return cells.length > 0 ? [this.row(cells, taken)] : [];
    });
  }

  /** What lies under a merged cell stays empty, so that the others keep to their columns. */
  private row(cells: readonly XmlElement[], taken: number[]): string[] {
    const row: string[] = [];
    // Moves on to the next free column, using up one row of each taken column it passes. If A
    // spans two rows beside B, `taken` is [1, 0]; the next row, with only C, becomes ['', 'C'].
    const passTaken = () => {
      for (; taken[row.length]; row.push('')) taken[row.length]!--;
    };
    for (const { attributes, children } of cells) {
      passTaken();
      // A span that is missing, zero or no number counts as 1. The limits keep a huge one from
      // filling memory with empty cells.
      const span = (name: string) => Math.min(Number(attributes.get(name)) || 1, LIMITS.sheetRows);
      const end = Math.min(row.length + span('colspan'), LIMITS.sheetColumns);
      const below = span('rowspan') - 1;
      // Must come before the push, while `row.length` is still the column of this cell.
      taken[row.length] = below;
      row.push(cellOf([this.inline(children)]));
      for (; row.length < end; row.push('')) taken[row.length] = below;
    }
    // Columns to the right of the last cell may be taken from above too.
    passTaken();
    return row;
  }

  *blocks(element: XmlElement, quotes = 0): Generator<string, void> {
    let loose: XmlNode[] = [];
    for (const node of element.children) {
      if (isElement(node) && isLeftOut(node)) continue;
      // An inline element stays loose even if it holds blocks; their words are then parted only by
      // blanks.
      const blocks = isElement(node) ? this.blockOf(node, quotes) : undefined;
      if (!blocks) {
        loose.push(node);
        continue;
      }
      if (loose.length > 0) yield this.paragraph(loose);
      loose = [];
      yield* blocks;
    }
    // Comes even when nothing is loose, so a finished walk has given at least one string.
    yield this.paragraph(loose);
  }

  /** Nothing for what stands within a line. */
  private blockOf(element: XmlElement, quotes: number): Iterable<string> | undefined {
    const { children } = element;
    const name = nameOf(element);
    const [, level] = /^h([1-6])$/.exec(name) ?? [];
    if (level) {
      const text = this.inline(children).trim();
      // An empty list is still a block: unlike undefined, it ends the loose paragraph before it.
      return text ? [heading(Number(level), text)] : [];
    }
    if (PARAGRAPHS.has(name)) return [this.paragraph(children)];
    if (SECTIONS.has(name)) return this.blocks(element, quotes);
    if (isList(element)) return [list(this.listLines(element, 0))];
    switch (name) {
      case 'blockquote': {
        // From here on the content joins the quote around it, without a further mark.
        if (quotes >= DEEPEST_QUOTE) return this.blocks(element, quotes);
        const quoted = [...this.blocks(element, quotes + 1)].filter(Boolean).join('\n\n');
        // Empty lines get the mark too, or the quote would fall apart: "a", an empty line and "b"
        // become "> a", "> " and "> b". The check keeps an empty quote empty, since the pattern
        // matches even in an empty string.
        return [quoted && quoted.replace(/^/gm, '> ')];
      }
      case 'pre':
        return [fenced(textOf(element))];
      case 'hr':
        return ['---'];
      case 'table':
        return [table(this.rows(element))];
      default:
        return undefined;
    }
  }
}

/** The Markdown blocks of a page, found one by one. Where there was nothing to show, one is empty. */
export const markupBlocks = (element: XmlElement, options: Options): Iterable<string> => new MarkupReader(options).blocks(element);
