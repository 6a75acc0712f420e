/*
 * Turns a text document into one page of Markdown: the content is parsed to a tree, and the blocks
 * of its body are added to the page.
 */
import { FileProblem } from '@/foundation/file-kinds/limits';

import type { PageContent } from './contents';
import { memberTree } from './member-tree';
import { CONTENT, openDocument } from './open-document';
import { blocksOf, textContext } from './open-document-blocks';
import { Page } from './page';
import { readInTime } from './read-in-time';
import { descend } from './xml';

function* readText(bytes: Uint8Array): Generator<void, PageContent> {
  const archive = openDocument(bytes);
  const page = new Page();
  const root = (yield* memberTree(archive, CONTENT, page))!;
  const text = descend(root, 'office:body', 'office:text');
  if (!text) throw new FileProblem('damaged', 'The document has no text.');
  // The context has to be complete before the blocks are read, because they look up their styles
  // and list levels in it.
  const context = yield* textContext(archive, root, page);
  yield* page.gather(page.addAll(blocksOf(text, context)));
  return page.content();
}

export const readOdt = (bytes: Uint8Array) => readInTime(readText(bytes));
