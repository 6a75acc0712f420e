import { FileProblem } from '@/foundation/file-kinds/limits';
import { inPieces } from '@/foundation/in-pieces';

import { heading } from './block-markdown';
import type { PageContent } from './contents';
import { memberTree } from './member-tree';
import { CONTENT, openDocument } from './open-document';
import { blocksOf, textContext } from './open-document-blocks';
import { childrenOf, descend } from './xml';

/** Pictures, tables, headings and list items are no titles. */
const NO_TITLE = /^(?:!\[|\||#|\s*(?:-|1\.) )/;

function* readSlides(bytes: Uint8Array): Generator<void, PageContent> {
  const archive = openDocument(bytes);
  const root = (yield* memberTree(archive, CONTENT))!;
  const deck = descend(root, 'office:body', 'office:presentation');
  if (!deck) throw new FileProblem('damaged', 'The deck has no slides.');
  const context = yield* textContext(archive, root);
  const { page } = context;
  for (const [index, slide] of childrenOf(deck, 'draw:page').entries()) {
    if (page.clipped) break;
    if (index > 0) page.add('---');
    const blocks = [...blocksOf(slide, context)];
    const title = blocks[0] && !NO_TITLE.test(blocks[0]) ? blocks.shift() : undefined;
    page.add(heading(2, title ? `${index + 1}\\. ${title}` : `Slide ${index + 1}`));
    blocks.forEach((block) => page.add(block));
    yield;
  }
  return page.content();
}

export const readOdp = (bytes: Uint8Array) => inPieces(readSlides(bytes));
