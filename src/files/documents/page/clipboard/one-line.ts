import { Fragment, type Node } from 'prosemirror-model';

import { schema } from '../schema';

const lineBreak = schema.nodes.hard_break!.create();

const joined = (lines: readonly Fragment[]) =>
  lines.reduce((all, line) => (all.size > 0 ? all.addToEnd(lineBreak).append(line) : line), Fragment.empty);

const lineOf = (block: Node): Fragment =>
  block.type.spec.code
    ? joined(block.textContent.split('\n').map((line) => (line ? Fragment.from(schema.text(line)) : Fragment.empty)))
    : block.content;

/** The words of blocks, with a line break in place of each border. That is what a table cell can hold. */
export function inOneLine(content: Fragment): Fragment {
  const lines: Fragment[] = [];
  content.descendants((node) => {
    if (node.isTextblock) lines.push(lineOf(node));
    return !node.isTextblock;
  });
  // A piece of one line has no block around it.
  return content.firstChild?.isInline ? content : joined(lines.filter(({ size }) => size > 0));
}
