import { Fragment, Slice, type Node } from 'prosemirror-model';
import { Selection, TextSelection, type EditorState, type Transaction } from 'prosemirror-state';
import { handlePaste as pasteCells, isInTable } from 'prosemirror-tables';
import type { EditorView } from 'prosemirror-view';

import { schema } from '../schema';
import { inOneLine } from './one-line';

const { nodes } = schema;

const isList = ({ type }: Node) => type === nodes.bullet_list || type === nodes.ordered_list;

const framed = (blocks: Fragment, blank: Node, needs: { before: boolean; after: boolean }) => {
  const begun = needs.before ? Fragment.from(blank).append(blocks) : blocks;
  return needs.after ? begun.addToEnd(blank) : begun;
};

/** Below a table or a line one goes on in a paragraph. In other blocks one goes on with their last words. */
const endsInWords = (block: Node): boolean =>
  block.isTextblock || (block.type !== nodes.table && block.lastChild !== null && endsInWords(block.lastChild));

/**
 * Whole blocks as they go in between words: paragraphs go on with what stands beside them, items with the list around
 * them, and all else stands by itself.
 */
function amongWords(content: Fragment, { $from, $to }: Selection): Slice {
  const [first, last] = [content.firstChild!, content.lastChild!];
  const isBehindWords = $from.parentOffset > 0;
  const isBeforeWords = $to.parentOffset < $to.parent.content.size;
  if (content.childCount === 1 && first.isTextblock && !first.textContent.includes('\n'))
    return isBehindWords || isBeforeWords ? new Slice(first.content, 0, 0) : new Slice(content, 1, 1);

  if (content.childCount === 1 && isList(first) && $from.depth > 1 && $from.node(-1).type === nodes.list_item) {
    const items = framed(first.content, nodes.list_item!.createAndFill()!, { before: isBehindWords, after: isBeforeWords });
    return Slice.maxOpen(Fragment.from(first.copy(items)), false);
  }
  const blocks = framed(content, nodes.paragraph!.create(), {
    before: isBehindWords && first.type !== nodes.paragraph,
    after: last.type !== nodes.paragraph && (isBeforeWords || !endsInWords(last)),
  });
  return new Slice(blocks, blocks.firstChild!.type === nodes.paragraph ? 1 : 0, Slice.maxOpen(blocks, false).openEnd);
}

/** The cells of a table or of some of its rows; null when there is anything else. */
function cellsOf(content: Fragment): Node[] | null {
  const only = content.childCount === 1 && content.firstChild!.type === nodes.table ? content.firstChild!.content : content;
  return only.firstChild?.type === nodes.table_row ? only.content.flatMap((row) => row.content.content) : null;
}

/** Rows go over the cells from here on, words into this one. */
function putInCell(state: EditorState, slice: Slice): Transaction {
  let { tr } = state;
  const view = { state, dispatch: (change: Transaction) => void (tr = change) } as EditorView;
  if (!pasteCells(view, undefined as never, slice)) return tr.replaceSelection(slice);
  // The next letter must not take the place of all of them.
  return tr.setSelection(Selection.near(tr.doc.resolve(tr.selection.to), -1));
}

/** Only the first row of a table is its head. */
function withHeads(tr: Transaction): Transaction {
  tr.doc.descendants((table, start) => {
    if (table.type !== nodes.table) return !table.isTextblock;
    table.forEach((row, rowStart, index) => {
      const type = index === 0 ? nodes.table_header! : nodes.table_cell!;
      row.forEach((cell, cellStart) => {
        if (cell.type !== type) tr.setNodeMarkup(start + rowStart + cellStart + 2, type, cell.attrs);
      });
    });
    return false;
  });
  return tr;
}

/** A text with headings is no part of a list: at the end of one it goes on below, in place of a blank item. */
function leaveList(tr: Transaction, blocks: Fragment): Transaction {
  const { $from, empty } = tr.selection;
  const ancestors = Array.from({ length: $from.depth }, (_, index) => index + 1);
  const list = ancestors.find((depth) => isList($from.node(depth)));
  const hasHeading = blocks.content.some(({ type }) => type === nodes.heading);
  if (!list || !hasHeading || !empty || $from.end(list) !== $from.pos + $from.depth - list) return tr;

  const end = $from.after(list);
  tr.insert(end, nodes.paragraph!.create());
  // What is blank has nothing but the borders of what is in it.
  const blank = ancestors.find((depth) => depth >= list && depth < $from.depth && $from.node(depth).nodeSize === 2 * ($from.depth - depth + 1));
  if (blank) tr.delete($from.before(blank), $from.after(blank));
  return tr.setSelection(TextSelection.create(tr.doc, tr.mapping.slice(1).map(end) + 1));
}

/** The words of a piece out of one block, such as a heading or an item. Null for anything more. */
function wordsAlone({ content, openStart, openEnd }: Slice): Fragment | null {
  let [block, depth] = [content.firstChild, 1];
  let isOnly = content.childCount === 1;
  for (; block && !block.isTextblock && isOnly; depth++) {
    isOnly = block.childCount === 1;
    block = block.firstChild;
  }
  return block?.isTextblock && isOnly && openStart === depth && openEnd === depth ? block.content : null;
}

const isBetweenWords = ({ $from, $to }: Selection) => $from.parentOffset > 0 || $to.parentOffset < $to.parent.content.size;

/** Puts what was copied in the place of what is selected, as that place can hold it. */
export function putIn(state: EditorState, slice: Slice): Transaction {
  const { tr } = state;
  const { content, openStart, openEnd } = slice;
  if (content.size === 0) return tr;
  const cells = cellsOf(content);
  const isMany = cells !== null && cells.length > 1;
  const words = () => new Slice(inOneLine(content), 0, 0);
  if (isInTable(state)) return withHeads(putInCell(state, isMany ? slice : words()));
  if (cells && !isMany) return tr.replaceSelection(words());
  // Words bring their block along only where there are none yet.
  const alone = isBetweenWords(tr.selection) ? wordsAlone(slice) : null;
  if (alone) return tr.replaceSelection(new Slice(alone, 0, 0));
  if (content.firstChild!.isInline || (!isMany && openStart + openEnd > 0)) return tr.replaceSelection(slice);
  const blocks = content.firstChild!.type === nodes.table_row ? Fragment.from(nodes.table!.create(null, content)) : content;
  leaveList(tr, blocks);
  return withHeads(tr.replaceSelection(amongWords(blocks, tr.selection)));
}
