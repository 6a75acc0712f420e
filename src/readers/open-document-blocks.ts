import { FileProblem, LIMITS } from '@/foundation/file-kinds/limits';

import { cellOf, heading, list, table, type ListLine } from './block-markdown';
import { link } from './inline-markdown';
import { memberPicture } from './member-picture';
import { memberTree } from './member-tree';
import { CONTENT } from './open-document';
import type { Page } from './page';
import { oneLine, plainParagraph, StyledWords, type WordLook } from './styled-words';
import { childOf, childrenOf, findAll, isElement, type XmlElement } from './xml';
import type { Archive } from './zip';
import { resolveZipPath } from './zip-path';

/** What the blocks of a text or a slide need of their file. */
export interface TextContext {
  archive: Archive;
  page: Page;
  /** By the names of styles. */
  looks: ReadonlyMap<string, WordLook>;
  /** By the names of list styles: whether each level has numbers. */
  lists: ReadonlyMap<string, ReadonlyMap<number, boolean>>;
  /** The last numbers of the lists so far, by their own names and by those of their styles. */
  lastNumbers: Map<string, number>;
}

const numberOf = (element: XmlElement, name: string) => Number(element.attributes.get(name)) || 1;

/** A text can be read without them. */
function* sharedStyles(archive: Archive): Generator<void, XmlElement | undefined> {
  try {
    return yield* memberTree(archive, 'styles.xml');
  } catch (failure) {
    if (failure instanceof FileProblem) return undefined;
    throw failure;
  }
}

/** The styles of the file itself, and those that it shares under names. */
export function* textContext(archive: Archive, root: XmlElement, page: Page): Generator<void, TextContext> {
  const looks = new Map<string, WordLook>();
  const lists = new Map<string, Map<number, boolean>>();
  const named = yield* sharedStyles(archive);
  const styles = [named && childOf(named, 'office:styles'), childOf(root, 'office:automatic-styles')];
  for (const style of styles.flatMap((group) => (group ? childrenOf(group) : []))) {
    const name = style.attributes.get('style:name') ?? '';
    const properties = style.name === 'style:style' && childOf(style, 'style:text-properties');
    if (properties && style.attributes.get('style:family') !== 'paragraph') looks.set(name, lookOf(properties));
    if (style.name === 'text:list-style') {
      const levels = childrenOf(style).map((level) => [numberOf(level, 'text:level'), level.name.endsWith('-number')] as const);
      lists.set(name, new Map(levels));
    }
  }
  return { archive, page, looks, lists, lastNumbers: new Map() };
}

function lookOf({ attributes }: XmlElement): WordLook {
  const line = attributes.get('style:text-line-through-style') ?? attributes.get('style:text-line-through-type');
  return {
    bold: attributes.get('fo:font-weight') === 'bold',
    italic: attributes.get('fo:font-style') === 'italic',
    struck: line !== undefined && line !== 'none',
  };
}

const MOST_BLANKS = 80;

function pictureOf(frame: XmlElement, { archive, page }: TextContext): string {
  const address = childOf(frame, 'draw:image')?.attributes.get('xlink:href');
  if (!address || /^[a-z][a-z\d+.-]*:/i.test(address)) return '';
  return memberPicture(page, archive, resolveZipPath(CONTENT, address));
}

function addInline(element: XmlElement, words: StyledWords, look: WordLook, context: TextContext) {
  for (const child of element.children) {
    if (!isElement(child)) {
      words.add(oneLine(child), look);
      continue;
    }
    switch (child.name) {
      case 'text:span': {
        const own = context.looks.get(child.attributes.get('text:style-name') ?? '');
        const { bold, italic, struck } = look;
        const both = { bold: bold || own?.bold, italic: italic || own?.italic, struck: struck || own?.struck };
        addInline(child, words, both, context);
        break;
      }
      case 'text:a': {
        const label = new StyledWords();
        addInline(child, label, look, context);
        words.addMarkdown(link(label.markdown, child.attributes.get('xlink:href') ?? ''));
        break;
      }
      case 'text:s':
        words.add(' '.repeat(Math.min(Math.max(numberOf(child, 'text:c'), 1), MOST_BLANKS)), look);
        break;
      case 'text:tab':
        words.add(' ', look);
        break;
      case 'text:line-break':
        words.add('\n', look);
        break;
      case 'draw:frame':
        words.addMarkdown(pictureOf(child, context));
        break;
      case 'text:note':
      case 'office:annotation':
        break;
      default:
        addInline(child, words, look, context);
    }
  }
}

function inlineText(element: XmlElement, context: TextContext): string {
  const words = new StyledWords();
  addInline(element, words, {}, context);
  return words.markdown;
}

/** A list within another follows its style, unless it has one of its own. */
function listLines(element: XmlElement, context: TextContext, depth = 0, outer = '', isOuterNumbered = false): ListLine[] {
  const style = element.attributes.get('text:style-name') ?? outer;
  const numbered = context.lists.get(style)?.get(depth + 1) ?? (style === outer && isOuterNumbered);
  return childrenOf(element)
    .filter(({ name }) => name === 'text:list-item' || name === 'text:list-header')
    .flatMap((item) => childrenOf(item))
    .flatMap((part) => {
      if (part.name === 'text:list') return listLines(part, context, depth + 1, style, numbered);
      const text = part.name === 'text:p' || part.name === 'text:h' ? inlineText(part, context) : '';
      return text.trim() === '' ? [] : [{ depth, numbered, text }];
    });
}

/** A list may go on with the numbers of an earlier one. */
function wholeList(element: XmlElement, context: TextContext): string {
  const { attributes } = element;
  const lines = listLines(element, context);
  const style = `style ${attributes.get('text:style-name')}`;
  const earlier = attributes.get('text:continue-list') ?? (attributes.get('text:continue-numbering') === 'true' ? style : '');
  const before = context.lastNumbers.get(earlier) ?? 0;
  const last = before + lines.filter(({ depth, numbered }) => depth === 0 && numbered).length;
  context.lastNumbers.set(style, last).set(attributes.get('xml:id') ?? style, last);
  return list(lines, before + 1);
}

/** What lies under a merged cell stays empty, so that the others keep to their columns. */
function cellsOf(row: XmlElement, context: TextContext): string[] {
  return childrenOf(row).flatMap((cell) => {
    if (cell.name === 'table:table-cell') return [cellOf([...blocksOf(cell, context)])];
    if (cell.name !== 'table:covered-table-cell') return [];
    const count = Math.min(Math.max(numberOf(cell, 'table:number-columns-repeated'), 1), LIMITS.sheetColumns);
    return Array<string>(count).fill('');
  });
}

function tableOf(element: XmlElement, context: TextContext): string {
  const rows = findAll(element, 'table:table-row').filter((row) => childOf(row, 'table:table-cell'));
  return table(rows.map((row) => cellsOf(row, context)));
}

const GROUPS: ReadonlySet<string> = new Set(['text:section', 'draw:g', 'draw:custom-shape']);

/** Tables of contents, forms, and what a speaker wrote down are left out. What shows nothing is an empty block. */
export function* blocksOf(element: XmlElement, context: TextContext): Generator<string, void> {
  for (const child of childrenOf(element)) {
    if (context.page.clipped) return;
    if (GROUPS.has(child.name)) yield* blocksOf(child, context);
    else if (child.name === 'draw:frame') {
      const picture = pictureOf(child, context);
      if (picture) yield picture;
      for (const part of childrenOf(child)) {
        if (part.name === 'draw:text-box') yield* blocksOf(part, context);
        else if (part.name === 'table:table') yield tableOf(part, context);
      }
    } else yield blockOf(child, context);
  }
}

function blockOf(element: XmlElement, context: TextContext): string {
  switch (element.name) {
    case 'text:h': {
      const text = inlineText(element, context);
      return text.trim() && heading(Math.max(numberOf(element, 'text:outline-level'), 1), text);
    }
    case 'text:p':
      return plainParagraph(inlineText(element, context));
    case 'text:list':
      return wholeList(element, context);
    case 'table:table':
      return tableOf(element, context);
    default:
      return '';
  }
}
