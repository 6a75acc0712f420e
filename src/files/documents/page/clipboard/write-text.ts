import { Fragment, type Slice } from 'prosemirror-model';

import { createBook } from '../read';
import { schema } from '../schema';
import { createWriter } from '../write';

const { nodes } = schema;

/** What was copied, for programs that take mere text: words of one block as they read, and more than that as Markdown. */
export function writeText({ content }: Slice): string {
  let inner = content;
  while (inner.childCount === 1 && !inner.firstChild!.isTextblock && !inner.firstChild!.isLeaf) inner = inner.firstChild!.content;
  const block = inner.childCount === 1 && inner.firstChild!.isTextblock ? inner.firstChild!.content : inner;
  if (!block.firstChild?.isBlock) return block.textBetween(0, block.size);

  const blocks = content.firstChild!.type === nodes.table_row ? Fragment.from(nodes.table!.create(null, content)) : content;
  return createWriter(createBook())(nodes.doc!.create(null, blocks));
}
