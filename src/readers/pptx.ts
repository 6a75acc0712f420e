/*
 * Turns the bytes of a presentation into the Markdown of one page. The deck's own member gives the
 * order of the slides; `addSlides` follows it and lets the shapes of each slide fill a fresh
 * `Slide`, whose title and blocks are then written to the page, with the speaker's notes after
 * them. Words pass from runs through `StyledWords` to paragraphs, and from there to headings,
 * lists, table cells or quotes. The generators run under the time limit of `readInTime`, and no
 * further slide is begun once the page is clipped.
 */
import { FileProblem } from '@/foundation/file-kinds/limits';
import type { Shift } from '@/foundation/raised-signs';

import { cellOf, heading, list, table, type ListLine } from './block-markdown';
import type { PageContent } from './contents';
import { formulaSigns } from './formula-signs';
import { escapeLineStart, link } from './inline-markdown';
import { memberPicture } from './member-picture';
import { memberTree } from './member-tree';
import { Page } from './page';
import { readInTime } from './read-in-time';
import { relationshipsOf, type Relationship } from './relationships';
import { oneLine, StyledWords } from './styled-words';
import { childOf, childrenOf, descend, findAll, textOf, type XmlElement } from './xml';
import { openZip, type Archive } from './zip';

const DECK = 'ppt/presentation.xml';

type Relationships = ReadonlyMap<string, Relationship>;

/** By how much of a line, in thousandths of a percent, the words stand higher or lower. */
const shiftBy = (baseline: number): Shift | undefined => (baseline > 0 ? 'sup' : baseline < 0 ? 'sub' : undefined);

const STRUCK: ReadonlySet<string | undefined> = new Set(['sngStrike', 'dblStrike']);

function addRun(run: XmlElement, words: StyledWords, relationships: Relationships) {
  const properties = childOf(run, 'a:rPr');
  const look = (name: string) => properties?.attributes.get(name);
  const text = oneLine(childrenOf(run, 'a:t').map(textOf).join(''));
  // A missing baseline counts as 0 and gives no shift; "30000" gives `sup` and "-25000" gives
  // `sub`.
  const styled = { bold: look('b') === '1', italic: look('i') === '1', struck: STRUCK.has(look('strike')), shift: shiftBy(Number(look('baseline') ?? 0)) };
  const click = properties && childOf(properties, 'a:hlinkClick');
  const linked = relationships.get(click?.attributes.get('r:id') ?? '');
  // A run without a click, with an unknown id or with a target inside the archive, such as another
  // slide, stays plain styled words.
  if (!linked?.external) {
    words.add(text, styled);
    return;
  }
  // The label is styled on its own, so that its marks end up within the brackets of the link.
  const label = new StyledWords();
  label.add(text, styled);
  words.addMarkdown(link(label.markdown, linked.target));
}

function wordsOf(paragraph: XmlElement, relationships: Relationships): string {
  const words = new StyledWords();
  for (const child of childrenOf(paragraph)) {
    // A break becomes a space, because a paragraph has to stay on one line to serve as a heading
    // or list item.
    if (child.name === 'a:br') words.add(' ');
    else if (child.name === 'a14:m') words.add(formulaSigns(child));
    else if (child.name === 'a:r' || child.name === 'a:fld') addRun(child, words, relationships);
  }
  return words.markdown.trim();
}

/**
 * Gives a line for each paragraph that has words. `number` is set just where a numbering begins:
 * of three paragraphs that start at 3, the first carries 3 and the others nothing.
 */
function linesOf(body: XmlElement, relationships: Relationships): ListLine[] {
  /** Where the numbers of each level have begun. */
  const starts: (number | undefined)[] = [];
  return childrenOf(body, 'a:p').flatMap((paragraph) => {
    const text = wordsOf(paragraph, relationships);
    // Leaving before `starts` is touched lets a numbering go on across an empty paragraph.
    if (text === '') return [];
    const properties = childOf(paragraph, 'a:pPr');
    // A missing or unreadable level becomes 0, and 12 becomes 8.
    const depth = Math.min(Math.max(Number(properties?.attributes.get('lvl')) || 0, 0), MOST_LEVELS);
    const numbers = properties && childOf(properties, 'a:buAutoNum');
    const start = numbers && (Number(numbers.attributes.get('startAt')) || 1);
    // Each paragraph says where the first of them began.
    const number = start === starts[depth] ? undefined : start;
    // Forgets the deeper levels, so that their numbering begins anew under the next item. With
    // numbered paragraphs at levels 0, 1, 0, 1, the last one gets number 1 again, while the third
    // gets none.
    starts.length = depth;
    starts[depth] = start;
    return [{ depth, numbered: numbers !== undefined, number, text }];
  });
}

/**
 * Counted from 0, so nine levels are told apart. It also bounds the length that `starts` is given.
 */
const MOST_LEVELS = 8;

const textsOf = (body: XmlElement | undefined, relationships: Relationships) =>
  body ? linesOf(body, relationships).map(({ text }) => text) : [];

function tableOf(element: XmlElement, relationships: Relationships): string {
  // A cell without words still gives an entry, which keeps the cells after it in their columns.
  const rows = childrenOf(element, 'a:tr').map((row) =>
    childrenOf(row, 'a:tc').map((cell) => cellOf(textsOf(childOf(cell, 'a:txBody'), relationships))),
  );
  return table(rows);
}

/** What a layout keeps a place for; nothing for a shape that somebody drew. */
function placeholderOf(shape: XmlElement): string | undefined {
  const placeholder = descend(shape, 'p:nvSpPr', 'p:nvPr', 'p:ph');
  // A placeholder without a type counts as `body`: on a slide even its single line becomes a list,
  // and in notes it is what gets quoted.
  return placeholder && (placeholder.attributes.get('type') ?? 'body');
}

/** The same on every slide. */
const FRAME: ReadonlySet<string | undefined> = new Set(['sldNum', 'dt', 'ftr', 'hdr']);
const TITLES: ReadonlySet<string | undefined> = new Set(['title', 'ctrTitle']);

/**
 * Made anew for each slide. The shapes write to `title` and `blocks`, which reach the page only
 * when all of them have been read.
 */
interface Slide {
  archive: Archive;
  page: Page;
  relationships: Relationships;
  title: string;
  blocks: string[];
}

function addShape(shape: XmlElement, slide: Slide) {
  const body = childOf(shape, 'p:txBody');
  const placeholder = placeholderOf(shape);
  const lines = body && !FRAME.has(placeholder) ? linesOf(body, slide.relationships) : [];
  const [first] = lines;
  if (!first) return;
  // The first title with words wins, its lines joined into one; a later title goes among the
  // blocks.
  if (TITLES.has(placeholder) && !slide.title) slide.title = lines.map(({ text }) => text).join(' ');
  else if (lines.length === 1 && placeholder !== 'body') slide.blocks.push(escapeLineStart(first.text));
  else slide.blocks.push(list(lines));
}

function addPicture(picture: XmlElement, { archive, page, relationships, blocks }: Slide) {
  // The id stands for a member only through this slide's own relationships.
  const relationship = relationships.get(findAll(picture, 'a:blip')[0]?.attributes.get('r:embed') ?? '');
  if (!relationship || relationship.external) return;
  const alt = descend(picture, 'p:nvPicPr', 'p:cNvPr')?.attributes.get('descr');
  blocks.push(memberPicture(page, archive, relationship.target, alt));
}

/**
 * Blocks keep the order of the tree, with the shapes of a group in the group's place. A graphic
 * frame without a table adds nothing.
 */
function addShapes(tree: XmlElement, slide: Slide) {
  for (const child of childrenOf(tree)) {
    if (child.name === 'p:grpSp') addShapes(child, slide);
    else if (child.name === 'p:sp') addShape(child, slide);
    else if (child.name === 'p:pic') addPicture(child, slide);
    else if (child.name === 'p:graphicFrame') slide.blocks.push(...findAll(child, 'a:tbl').map((element) => tableOf(element, slide.relationships)));
  }
}

/** What the speaker wrote down, as quotes. */
function notesOf(notes: XmlElement, relationships: Relationships): string[] {
  const tree = descend(notes, 'p:cSld', 'p:spTree');
  // Other shapes on the notes page, such as its slide number, are passed over. The paragraphs of
  // one shape stay in one quote, because the lines between them carry the mark too.
  return (tree ? childrenOf(tree, 'p:sp') : [])
    .filter((shape) => placeholderOf(shape) === 'body')
    .map((shape) =>
      textsOf(childOf(shape, 'p:txBody'), relationships)
        .map((text) => `> ${escapeLineStart(text)}`)
        .join('\n>\n'),
    );
}

function* addSlides(archive: Archive, deck: XmlElement, page: Page): Generator<void, void> {
  const members = relationshipsOf(archive, DECK);
  const listed = childOf(deck, 'p:sldIdLst');
  // The index counts entries of the list, so a slide that can't be read still uses up its number:
  // without the second, the third is still "Slide 3".
  for (const [index, entry] of (listed ? childrenOf(listed, 'p:sldId') : []).entries()) {
    if (page.clipped) return;
    const path = members.get(entry.attributes.get('r:id') ?? '')?.target ?? '';
    const root = yield* memberTree(archive, path);
    if (!root) continue;
    if (index > 0) page.add('---');
    const relationships = relationshipsOf(archive, path);
    const tree = descend(root, 'p:cSld', 'p:spTree');
    if (tree) {
      const slide: Slide = { archive, page, relationships, title: '', blocks: [] };
      addShapes(tree, slide);
      // This has to follow `addShapes`, which finds the title. The slide at index 2 is headed `3\.
      // Title`, or `Slide 3` if it has none.
      page.add(heading(2, slide.title ? `${index + 1}\\. ${slide.title}` : `Slide ${index + 1}`));
      slide.blocks.forEach((block) => page.add(block));
    }
    // Notes are found by the kind of relationship, not by a file name, and their links are looked
    // up in the relationships of the notes themselves.
    for (const { kind, target } of relationships.values()) {
      const notes = kind === 'notesSlide' && (yield* memberTree(archive, target));
      if (notes) notesOf(notes, relationshipsOf(archive, target)).forEach((block) => page.add(block));
    }
  }
}

function* readDeck(bytes: Uint8Array): Generator<void, PageContent> {
  const archive = openZip(bytes);
  const deck = yield* memberTree(archive, DECK);
  // Without this member there is no order of slides to follow.
  if (!deck) throw new FileProblem('damaged', 'Not a PowerPoint deck.');
  const page = new Page();
  yield* page.gather(addSlides(archive, deck, page));
  return page.content();
}

/** Slide by slide, with what the speaker wrote down. */
export const readPptx = (bytes: Uint8Array) => readInTime(readDeck(bytes));
