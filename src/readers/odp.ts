/*
 * Turns a presentation into one page of Markdown, slide by slide. The content is parsed to a tree,
 * the styles are gathered into a context, and the slides are then written to the page that this
 * context carries. The generators yield on the way, so that readInTime can drive the work in
 * steps.
 */
import { FileProblem } from '@/foundation/file-kinds/limits';

import { heading } from './block-markdown';
import type { PageContent } from './contents';
import { memberTree } from './member-tree';
import { CONTENT, openDocument } from './open-document';
import { blocksOf, textContext, type TextContext } from './open-document-blocks';
import { Page } from './page';
import { readInTime } from './read-in-time';
import { childrenOf, descend, type XmlElement } from './xml';

/** Pictures, tables, headings and list items are no titles. */
const NO_TITLE = /^(?:!\[|\||#|\s*(?:-|\d+[.)]) )/;

function* addSlides(deck: XmlElement, context: TextContext): Generator<void, void> {
  const { page } = context;
  for (const [index, slide] of childrenOf(deck, 'draw:page').entries()) {
    if (page.clipped) return;
    if (index > 0) page.add('---');
    const blocks = [...blocksOf(slide, context)].filter((block) => block.trim() !== '');
    // The first block is taken out when it serves as title, so that it isn't repeated below. A
    // first block "a" gives "## 1\. a", while a slide that begins with a list is headed "## Slide
    // 1".
    const title = blocks[0] && !NO_TITLE.test(blocks[0]) ? blocks.shift() : undefined;
    page.add(heading(2, title ? `${index + 1}\\. ${title}` : `Slide ${index + 1}`));
    blocks.forEach((block) => page.add(block));
    yield;
  }
}

function* readSlides(bytes: Uint8Array): Generator<void, PageContent> {
  const archive = openDocument(bytes);
  const page = new Page();
  const root = (yield* memberTree(archive, CONTENT, page))!;
  const deck = descend(root, 'office:body', 'office:presentation');
  if (!deck) throw new FileProblem('damaged', 'The deck has no slides.');
  yield* page.gather(addSlides(deck, yield* textContext(archive, root, page)));
  return page.content();
}

export const readOdp = (bytes: Uint8Array) => readInTime(readSlides(bytes));
