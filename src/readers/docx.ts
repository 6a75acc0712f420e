import { FileProblem, LIMITS } from '@/foundation/file-kinds/limits';

import { cellOf, heading, list, table, type ListLine } from './block-markdown';
import type { PageContent } from './contents';
import { link } from './inline-markdown';
import { memberPicture } from './member-picture';
import { memberTree } from './member-tree';
import { Page } from './page';
import { readInTime } from './read-in-time';
import { relationshipsOf, type Relationship } from './relationships';
import { oneLine, plainParagraph, StyledWords, type WordLook } from './styled-words';
import { childOf, childrenOf, descend, findAll, textOf, type XmlElement } from './xml';
import { openZip, type Archive } from './zip';

const DOCUMENT = 'word/document.xml';

/** Where a paragraph stands in a list. */
interface ListPlace {
  /** Of the numbering that it follows. */
  id: string;
  level: number;
  ordered?: boolean;
}

interface Context {
  archive: Archive;
  relationships: ReadonlyMap<string, Relationship>;
  /** By the ids of paragraph styles. */
  headings: ReadonlyMap<string, number>;
  lists: ReadonlyMap<string, ListPlace>;
  /** Whether a level of a numbering has numbers, by both. */
  ordered: ReadonlyMap<string, boolean>;
  page: Page;
}

const valueOf = (element: XmlElement | undefined) => element?.attributes.get('w:val');

const levelKey = (id: string, level: number | string) => `${id}:${level}`;

function placeOf(properties: XmlElement | undefined): ListPlace | undefined {
  const numbering = properties && childOf(properties, 'w:numPr');
  return (
    numbering && {
      id: valueOf(childOf(numbering, 'w:numId')) ?? '',
      level: Number(valueOf(childOf(numbering, 'w:ilvl'))) || 0,
    }
  );
}

function outlineLevel(properties: XmlElement | undefined): number | undefined {
  const level = valueOf(properties && childOf(properties, 'w:outlineLvl'));
  return level === undefined ? undefined : Number(level) + 1;
}

const TITLES = new Map([
  ['title', 1],
  ['subtitle', 2],
]);

function readStyles(styles: XmlElement | undefined): Pick<Context, 'headings' | 'lists'> {
  const headings = new Map<string, number>();
  const lists = new Map<string, ListPlace>();
  for (const style of styles ? childrenOf(styles, 'w:style') : []) {
    const id = style.attributes.get('w:styleId');
    if (!id || style.attributes.get('w:type') !== 'paragraph') continue;
    const name = valueOf(childOf(style, 'w:name'))?.toLowerCase() ?? '';
    const properties = childOf(style, 'w:pPr');
    const [, digit] = /^heading (\d)$/.exec(name) ?? [];
    const level = digit ? Number(digit) : (TITLES.get(name) ?? outlineLevel(properties));
    if (level !== undefined) headings.set(id, level);

    const [, kind, depth = '1'] = /^list (bullet|number)(?: (\d))?$/.exec(name) ?? [];
    const place = placeOf(properties) ?? (kind && { id: '', level: Number(depth) - 1, ordered: kind === 'number' });
    if (place) lists.set(id, place);
  }
  return { headings, lists };
}

function readListKinds(numbering: XmlElement | undefined): Map<string, boolean> {
  const ordered = new Map<string, boolean>();
  if (!numbering) return ordered;
  const kinds = new Map(
    childrenOf(numbering, 'w:abstractNum').map((kind) => [kind.attributes.get('w:abstractNumId'), childrenOf(kind, 'w:lvl')]),
  );
  for (const own of childrenOf(numbering, 'w:num')) {
    const id = own.attributes.get('w:numId') ?? '';
    for (const level of kinds.get(valueOf(childOf(own, 'w:abstractNumId'))) ?? []) {
      const format = valueOf(childOf(level, 'w:numFmt'));
      ordered.set(levelKey(id, level.attributes.get('w:ilvl') ?? '0'), format !== 'bullet' && format !== 'none');
    }
  }
  return ordered;
}

const OFF: ReadonlySet<string | undefined> = new Set(['0', 'false', 'none']);

function lookOf(run: XmlElement): WordLook {
  const properties = childOf(run, 'w:rPr');
  const isOn = (name: string) => {
    const property = properties && childOf(properties, name);
    return property !== undefined && !OFF.has(valueOf(property));
  };
  return { bold: isOn('w:b'), italic: isOn('w:i'), struck: isOn('w:strike') };
}

function pictureOf(drawing: XmlElement, { archive, relationships, page }: Context): string {
  const relationship = relationships.get(findAll(drawing, 'a:blip')[0]?.attributes.get('r:embed') ?? '');
  if (!relationship || relationship.external) return '';
  return memberPicture(page, archive, relationship.target, findAll(drawing, 'wp:docPr')[0]?.attributes.get('descr'));
}

function addRun(run: XmlElement, words: StyledWords, context: Context) {
  const look = lookOf(run);
  for (const child of childrenOf(run)) {
    switch (child.name) {
      case 'w:t':
        words.add(oneLine(textOf(child)), look);
        break;
      case 'w:tab':
        words.add(' ', look);
        break;
      case 'w:br':
      case 'w:cr':
        words.add('\n', look);
        break;
      case 'w:noBreakHyphen':
        words.add('-', look);
        break;
      case 'w:drawing':
      case 'w:pict':
        words.addMarkdown(pictureOf(child, context));
    }
  }
}

/** Words that were deleted while changes were tracked are left out. */
function addInline(container: XmlElement, words: StyledWords, context: Context) {
  for (const child of childrenOf(container)) {
    switch (child.name) {
      case 'w:r':
        addRun(child, words, context);
        break;
      case 'w:hyperlink': {
        const label = new StyledWords();
        addInline(child, label, context);
        const relationship = context.relationships.get(child.attributes.get('r:id') ?? '');
        words.addMarkdown(relationship?.external ? link(label.markdown, relationship.target) : label.markdown);
        break;
      }
      case 'w:ins':
      case 'w:moveTo':
      case 'w:smartTag':
      case 'w:fldSimple':
        addInline(child, words, context);
        break;
      case 'w:sdt': {
        const content = childOf(child, 'w:sdtContent');
        if (content) addInline(content, words, context);
      }
    }
  }
}

/** Markdown, or an item for the list around it. */
function paragraph(element: XmlElement, context: Context): string | ListLine {
  const words = new StyledWords();
  addInline(element, words, context);
  const text = words.markdown.replace(/(?<! {2}\n)(?: {2}\n)+$/, '');
  if (text.trim() === '') return '';

  const properties = childOf(element, 'w:pPr');
  const style = valueOf(properties && childOf(properties, 'w:pStyle')) ?? '';
  const level = context.headings.get(style) ?? outlineLevel(properties) ?? 0;
  if (level >= 1) return heading(level, text);

  const place = placeOf(properties) ?? context.lists.get(style);
  if (!place || place.id === '0') return plainParagraph(text);
  const numbered = context.ordered.get(levelKey(place.id, place.level)) ?? place.ordered ?? false;
  return { depth: place.level, numbered, text };
}

function rowsOf(element: XmlElement, context: Context): string[][] {
  const rows = childrenOf(element, 'w:tr').map((row) =>
    childrenOf(row, 'w:tc').flatMap((cell) => {
      const span = Number(valueOf(descend(cell, 'w:tcPr', 'w:gridSpan'))) || 1;
      const rest = Math.min(Math.max(span - 1, 0), LIMITS.sheetColumns);
      return [cellOf([...blocksOf(cell, context, true)]), ...Array<string>(rest).fill('')];
    }),
  );
  return rows.filter(({ length }) => length > 0);
}

/** The paragraphs and tables of a container, also those in its controls. */
function* partsOf(container: XmlElement): Generator<XmlElement, void> {
  for (const child of childrenOf(container)) {
    const content = child.name === 'w:sdt' && childOf(child, 'w:sdtContent');
    if (content) yield* partsOf(content);
    else if (child.name === 'w:p' || child.name === 'w:tbl') yield child;
  }
}

/**
 * Items that follow each other are one list. A table within a cell can only be words. Empty paragraphs are empty blocks: there
 * may be a million of them, and the app may want to do something else meanwhile.
 */
function* blocksOf(container: XmlElement, context: Context, isCell = false): Generator<string, void> {
  let items: ListLine[] = [];
  for (const part of partsOf(container)) {
    let block: string | ListLine;
    if (part.name === 'w:p') block = paragraph(part, context);
    else if (isCell) block = rowsOf(part, context).flat().join(' ').replaceAll('\\|', '|');
    else block = table(rowsOf(part, context));
    if (typeof block !== 'string') items.push(block);
    else if (block !== '') {
      if (items.length > 0) yield list(items);
      items = [];
      yield block;
    } else yield '';
  }
  if (items.length > 0) yield list(items);
}

function* readDocument(bytes: Uint8Array): Generator<void, PageContent> {
  const archive = openZip(bytes);
  const page = new Page();
  const document = yield* memberTree(archive, DOCUMENT, page);
  if (!document) throw new FileProblem('damaged', 'Not a Word document.');
  const body = childOf(document, 'w:body');
  if (!body) throw new FileProblem('damaged', 'The document has no body.');
  const context: Context = {
    archive,
    relationships: relationshipsOf(archive, DOCUMENT),
    ...readStyles(yield* memberTree(archive, 'word/styles.xml')),
    ordered: readListKinds(yield* memberTree(archive, 'word/numbering.xml')),
    page,
  };
  yield* page.gather(page.addAll(blocksOf(body, context)));
  return page.content();
}

export const readDocx = (bytes: Uint8Array) => readInTime(readDocument(bytes));
