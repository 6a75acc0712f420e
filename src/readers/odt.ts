import { FileProblem } from '@/foundation/file-kinds/limits';
import { inPieces } from '@/foundation/in-pieces';

import type { PageContent } from './contents';
import { memberTree } from './member-tree';
import { CONTENT, openDocument } from './open-document';
import { blocksOf, textContext } from './open-document-blocks';
import { descend } from './xml';

function* readText(bytes: Uint8Array): Generator<void, PageContent> {
  const archive = openDocument(bytes);
  const root = (yield* memberTree(archive, CONTENT))!;
  const text = descend(root, 'office:body', 'office:text');
  if (!text) throw new FileProblem('damaged', 'The document has no text.');
  const context = yield* textContext(archive, root);
  for (const block of blocksOf(text, context)) {
    context.page.add(block);
    yield;
  }
  return context.page.content();
}

export const readOdt = (bytes: Uint8Array) => inPieces(readText(bytes));
