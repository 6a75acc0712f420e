/*
 * Reads a Word document into a page of Markdown. Styles, relationships and numberings are loaded
 * into one context first, then the body is walked: piecesOf goes through paragraphs and tables,
 * paragraph gathers the words of its runs, and blocksOf joins the pieces. Table cells and text
 * boxes go through blocksOf again. The walk changes the context, as list counts advance, restarts
 * are used up and boxes wait there, so a paragraph must be read just once and in its turn.
 */
import { FileProblem, LIMITS } from '@/foundation/file-kinds/limits';
import type { Shift } from '@/foundation/raised-signs';

import { cellOf, heading, table, withLists, type ListLine } from './block-markdown';
import type { PageContent } from './contents';
import { formulaSigns } from './formula-signs';
import { link } from './inline-markdown';
import { afterNumber, countItem, numberedLine, type ListCounts, type ListLevel, type ListLevels } from './list-numbers';
import { memberPicture } from './member-picture';
import { memberTree } from './member-tree';
import { Page } from './page';
import { readInTime } from './read-in-time';
import { relationshipsOf, type Relationship } from './relationships';
import { oneLine, plainParagraph, SHIFTS, StyledWords, type WordLook } from './styled-words';
import { childOf, childrenOf, descend, findAll, textOf, type XmlElement } from './xml';
import { openZip, type Archive } from './zip';

const DOCUMENT = 'word/document.xml';

/** Where a paragraph stands in a list. Its style may say the rest. */
interface ListPlace {
  /** Of the numbering that it follows. */
  id?: string;
  /**
   * Counted from 0. It stays undefined when the paragraph doesn't say, so that the level of its
   * style can stand in.
   */
  level?: number;
  /**
   * Known only from the name of a list style, and asked for only when no numbering is found.
   */
  ordered?: boolean;
}

interface Numbering {
  levels: ListLevels;
  /** Other numberings may count on. */
  counts: ListCounts;
  /** The levels that begin anew with the first item of this numbering. */
  restarts: Map<number, number>;
}

interface Context {
  archive: Archive;
  relationships: ReadonlyMap<string, Relationship>;
  /** By the ids of paragraph styles. */
  headings: ReadonlyMap<string, number>;
  lists: ReadonlyMap<string, ListPlace>;
  /** By the ids of character styles. */
  shifts: ReadonlyMap<string, Shift>;
  numberings: ReadonlyMap<string, Numbering>;
  page: Page;
  /** Boxes of text that hang on the paragraph which is being read. */
  boxes: XmlElement[];
}

const valueOf = (element: XmlElement | undefined) => element?.attributes.get('w:val');

/**
 * Gives a place even if the id or the level is missing, as paragraph takes each of them from the
 * style on its own.
 */
function placeOf(properties: XmlElement | undefined): ListPlace | undefined {
  const numbering = properties && childOf(properties, 'w:numPr');
  const level = valueOf(numbering && childOf(numbering, 'w:ilvl'));
  return numbering && { id: valueOf(childOf(numbering, 'w:numId')), level: level === undefined ? undefined : Number(level) || 0 };
}

function outlineLevel(properties: XmlElement | undefined): number | undefined {
  const level = valueOf(properties && childOf(properties, 'w:outlineLvl'));
  // Outline levels count from 0, headings from 1.
  return level === undefined ? undefined : Number(level) + 1;
}

const TITLES = new Map([
  ['title', 1],
  ['subtitle', 2],
]);

function readStyles(styles: XmlElement | undefined): Pick<Context, 'headings' | 'lists' | 'shifts'> {
  const headings = new Map<string, number>();
  const lists = new Map<string, ListPlace>();
  const shifts = new Map<string, Shift>();
  for (const style of styles ? childrenOf(styles, 'w:style') : []) {
    const id = style.attributes.get('w:styleId');
    // Stands before the check for paragraph styles, because runs name character styles.
    const shift = SHIFTS.get(valueOf(descend(style, 'w:rPr', 'w:vertAlign')));
    if (id && shift) shifts.set(id, shift);
    if (!id || style.attributes.get('w:type') !== 'paragraph') continue;
    const name = valueOf(childOf(style, 'w:name'))?.toLowerCase() ?? '';
    const properties = childOf(style, 'w:pPr');
    const [, digit] = /^heading (\d)$/.exec(name) ?? [];
    // The style's name goes before its outline level: "heading 2" gives 2 whatever the properties
    // say.
    const level = digit ? Number(digit) : (TITLES.get(name) ?? outlineLevel(properties));
    if (level !== undefined) headings.set(id, level);

    // "list number 2" gives level 1 and ordered; "list bullet" has no digit and gives level 0.
    const [, kind, depth = '1'] = /^list (bullet|number)(?: (\d))?$/.exec(name) ?? [];
    const place = placeOf(properties) ?? (kind && { level: Number(depth) - 1, ordered: kind === 'number' });
    if (place) lists.set(id, place);
  }
  return { headings, lists, shifts };
}

const numberOf = (element: XmlElement | undefined, name: string) => {
  const value = valueOf(element && childOf(element, name));
  return value === undefined ? undefined : Number(value) || 0;
};

function levelOf(level: XmlElement): ListLevel {
  const format = valueOf(childOf(level, 'w:numFmt')) ?? 'decimal';
  return {
    format,
    pattern: valueOf(childOf(level, 'w:lvlText')) ?? '',
    start: numberOf(level, 'w:start') ?? 1,
    inDigits: childOf(level, 'w:isLgl') !== undefined,
  };
}

const depthOf = ({ attributes }: XmlElement) => Number(attributes.get('w:ilvl')) || 0;

function readNumberings(numbering: XmlElement | undefined): Map<string, Numbering> {
  const numberings = new Map<string, Numbering>();
  if (!numbering) return numberings;
  // The counts are made once for each abstract numbering. All numberings that point to it share
  // this one object, which is how a list goes on counting under another id.
  const kinds = childrenOf(numbering, 'w:abstractNum').map((kind) => ({ kind, counts: [] as ListCounts }));
  const byId = new Map(kinds.map((each) => [each.kind.attributes.get('w:abstractNumId'), each]));
  const byStyle = new Map(kinds.map((each) => [valueOf(childOf(each.kind, 'w:styleLink')), each]));
  for (const own of childrenOf(numbering, 'w:num')) {
    const named = byId.get(valueOf(childOf(own, 'w:abstractNumId')));
    // Some only name a style whose levels they share.
    const style = valueOf(named && childOf(named.kind, 'w:numStyleLink'));
    // Kinds without a style link all lie in byStyle under undefined, so a missing style must not
    // be looked up there.
    const found = (style === undefined ? undefined : byStyle.get(style)) ?? named;
    if (!found) continue;
    const changes = childrenOf(own, 'w:lvlOverride');
    // Overrides come last, because the map keeps the later of two levels with the same depth.
    const levels = [...childrenOf(found.kind, 'w:lvl'), ...changes.flatMap((change) => childrenOf(change, 'w:lvl'))];
    numberings.set(own.attributes.get('w:numId') ?? '', {
      levels: new Map(levels.map((level) => [depthOf(level), levelOf(level)])),
      counts: found.counts,
      restarts: new Map(
        changes.flatMap((change) => {
          const start = numberOf(change, 'w:startOverride');
          return start === undefined ? [] : [[depthOf(change), start] as const];
        }),
      ),
    });
  }
  return numberings;
}

/**
 * A restart holds for one item. With a start of 5 at depth 0, the first item there hands 5 to
 * countItem and the next hands over undefined, so that it counts on.
 */
function numberIn({ levels, counts, restarts }: Numbering, depth: number): string | undefined {
  const start = restarts.get(depth);
  restarts.delete(depth);
  return countItem(counts, levels, depth, start);
}

/**
 * A bare w:b element switches bold on. Only these values switch it off, and a missing value is not
 * among them.
 */
const OFF: ReadonlySet<string | undefined> = new Set(['0', 'false', 'none']);

function lookOf(run: XmlElement, { shifts }: Context): WordLook {
  const properties = childOf(run, 'w:rPr');
  const isOn = (name: string) => {
    const property = properties && childOf(properties, name);
    return property !== undefined && !OFF.has(valueOf(property));
  };
  const [own, style] = ['w:vertAlign', 'w:rStyle'].map((name) => valueOf(properties && childOf(properties, name)));
  // The run's own setting hides that of its character style, even when SHIFTS has no entry for it.
  const shift = own === undefined ? shifts.get(style ?? '') : SHIFTS.get(own);
  return { bold: isOn('w:b'), italic: isOn('w:i'), struck: isOn('w:strike'), shift };
}

/** Puts the pictures of a drawing among the words. The text in it has blocks of its own. */
function addDrawing(drawing: XmlElement, alt: string, words: StyledWords, context: Context) {
  for (const part of childrenOf(drawing)) {
    // Not followed here, as its paragraphs would run into the words around the drawing. piecesOf
    // fetches it from the context.
    if (part.name === 'w:txbxContent') context.boxes.push(part);
    else if (part.name === 'a:blip' || part.name === 'v:imagedata') {
      // Newer drawings name their picture with r:embed, older ones with r:id. An external picture
      // is left out, since its bytes are not in the archive.
      const relationship = context.relationships.get(part.attributes.get('r:embed') ?? part.attributes.get('r:id') ?? '');
      if (relationship?.external === false) words.addMarkdown(memberPicture(context.page, context.archive, relationship.target, alt));
    } else addDrawing(part, alt, words, context);
  }
}

function addRun(run: XmlElement, words: StyledWords, context: Context) {
  const look = lookOf(run, context);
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
      case 'w:object':
        // The description stands beside the picture, not above it, so it is looked up here and
        // handed down.
        addDrawing(child, findAll(child, 'wp:docPr')[0]?.attributes.get('descr') ?? '', words, context);
    }
  }
}

/** Words that were deleted while changes were tracked are left out. */
function addInline(container: XmlElement, words: StyledWords, context: Context) {
  // An element without a case is skipped with all that it holds; w:del is one of them.
  for (const child of childrenOf(container)) {
    switch (child.name) {
      case 'w:r':
        addRun(child, words, context);
        break;
      case 'w:hyperlink': {
        // Gathered apart, so that the link can enclose it. A link to a place within the document
        // leaves just its label.
        const label = new StyledWords();
        addInline(child, label, context);
        const relationship = context.relationships.get(child.attributes.get('r:id') ?? '');
        words.addMarkdown(relationship?.external ? link(label.markdown, relationship.target) : label.markdown);
        break;
      }
      case 'm:oMath':
      case 'm:oMathPara':
        words.add(formulaSigns(child));
        break;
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
  // Takes off the line breaks at the end. The lookbehind lets a match start only at the first of
  // several breaks, or a long run of them before other words would be scanned again from each one.
  const text = words.markdown.replace(/(?<! {2}\n)(?: {2}\n)+$/, '');

  const properties = childOf(element, 'w:pPr');
  const style = valueOf(properties && childOf(properties, 'w:pStyle')) ?? '';
  // What the paragraph says goes before what its style says, separately for id and level.
  const [own, shared] = [placeOf(properties), context.lists.get(style)];
  const id = own?.id ?? shared?.id ?? '';
  const depth = own?.level ?? shared?.level ?? 0;
  // A number counts without a word after it, too.
  const numbering = context.numberings.get(id);
  const number = numbering && numberIn(numbering, depth);
  if (text.trim() === '') return '';

  const level = context.headings.get(style) ?? outlineLevel(properties) ?? 0;
  // A heading wins over a list: it takes the number along and doesn't become an item.
  if (level >= 1) return heading(level, afterNumber(number, text));
  // Id 0 is how a paragraph leaves the list that its style would put it in.
  if ((!own && !shared) || id === '0') return plainParagraph(text);
  return numbering ? numberedLine(depth, number, text) : { depth, numbered: shared?.ordered ?? false, text };
}

function rowsOf(element: XmlElement, context: Context): string[][] {
  const rows = childrenOf(element, 'w:tr').map((row) =>
    childrenOf(row, 'w:tc').flatMap((cell) => {
      const span = Number(valueOf(descend(cell, 'w:tcPr', 'w:gridSpan'))) || 1;
      // A cell that spans 3 columns is followed by 2 empty ones, which keeps the later cells under
      // their headers. The cap keeps a damaged span from asking for millions.
      const rest = Math.min(Math.max(span - 1, 0), LIMITS.sheetColumns);
      return [cellOf([...blocksOf(cell, context, true)]), ...Array<string>(rest).fill('')];
    }),
  );
  return rows.filter(({ length }) => length > 0);
}

/** The paragraphs and tables of a container, also those in its controls. */
function* partsOf(container: XmlElement): Generator<XmlElement, void> {
  // Controls may lie within controls, so their content is walked the same way.
  for (const child of childrenOf(container)) {
    const content = child.name === 'w:sdt' && childOf(child, 'w:sdtContent');
    if (content) yield* partsOf(content);
    else if (child.name === 'w:p' || child.name === 'w:tbl') yield child;
  }
}

/**
 * Texts in boxes come before the paragraph that they hang on. A table within a cell can only be words. Empty paragraphs are
 * empty blocks: there may be a million of them, and the app may want to do something else meanwhile.
 */
function* piecesOf(container: XmlElement, context: Context, isCell: boolean): Generator<string | ListLine, void> {
  for (const part of partsOf(container)) {
    if (part.name === 'w:p') {
      const piece = paragraph(part, context);
      // Only after paragraph has run are its boxes known. They are taken out of the context before
      // they are read, because the paragraphs in them put their own boxes there.
      for (const box of context.boxes.splice(0)) yield* blocksOf(box, context, isCell);
      // The inner cells already have their pipes escaped. That is undone here, as the text goes
      // through cellOf once more with the outer cell.
      yield piece;
    } else if (isCell) yield rowsOf(part, context).flat().join(' ').replaceAll('\\|', '|');
    else yield table(rowsOf(part, context));
  }
}

const blocksOf = (container: XmlElement, context: Context, isCell = false) => withLists(piecesOf(container, context, isCell));

function* readDocument(bytes: Uint8Array): Generator<void, PageContent> {
  const archive = openZip(bytes);
  const page = new Page();
  const document = yield* memberTree(archive, DOCUMENT, page);
  if (!document) throw new FileProblem('damaged', 'Not a Word document.');
  const body = childOf(document, 'w:body');
  if (!body) throw new FileProblem('damaged', 'The document has no body.');
  // Styles and numberings may be missing from the archive; their maps are then empty, and
  // paragraphs come out plain unless they carry an outline level.
  const context: Context = {
    archive,
    relationships: relationshipsOf(archive, DOCUMENT),
    ...readStyles(yield* memberTree(archive, 'word/styles.xml')),
    numberings: readNumberings(yield* memberTree(archive, 'word/numbering.xml')),
    page,
    boxes: [],
  };
  yield* page.gather(page.addAll(blocksOf(body, context)));
  return page.content();
}

/**
 * Calling the generator runs nothing yet, so a damaged file shows only once readInTime steps
 * through it.
 */
export const readDocx = (bytes: Uint8Array) => readInTime(readDocument(bytes));
