/*
 * Changes looks, blocks, lists, code, tables and links in the page through ProseMirror commands.
 * Called without a dispatch, a command only tells whether it applies; with one, it sends a single
 * transaction. Commands that could meet a place unfit for them are wrapped in `unless`, which
 * gives a reason in place of the change. Block and list commands find their target from the start
 * of the selection, and link commands first widen it to the whole link.
 */
import { chainCommands, lift, setBlockType, toggleMark, wrapIn } from 'prosemirror-commands';
import type { Attrs, MarkType, Node, NodeType } from 'prosemirror-model';
import { liftListItem, sinkListItem, wrapInList } from 'prosemirror-schema-list';
import { Selection, TextSelection, type Command, type EditorState, type Transaction } from 'prosemirror-state';
import { isInTable } from 'prosemirror-tables';

import { IN_CELL, IN_CODE, IN_ITEM } from './refusals';
import { schema } from './schema';

const { nodes, marks } = schema;

export type Refuse = (message: string) => void;

/** The innermost block of these types around the selection. */
export function around(state: EditorState, ...types: NodeType[]): { node: Node; pos: number } | null {
  // Only the start of the selection counts. Depth 0 is the document itself, which has no position
  // before it, so the walk ends at 1.
  const { $from } = state.selection;
  for (let depth = $from.depth; depth > 0; depth--) {
    const node = $from.node(depth);
    if (types.includes(node.type)) return { node, pos: $from.before(depth) };
  }
  return null;
}

/** Whether all that is selected has a look. Blanks have none. */
export function isMarked({ selection, storedMarks, doc }: EditorState, type: MarkType): boolean {
  // With a mere cursor, stored marks win over those around it, since the next letter will take
  // them.
  if (selection.empty) return type.isInSet(storedMarks ?? selection.$from.marks()) !== undefined;
  const found = new Set<boolean>();
  for (const { $from, $to } of selection.ranges) {
    doc.nodesBetween($from.pos, $to.pos, (node, pos) => {
      // One unmarked piece settles the answer, so nothing further is looked into.
      if (found.has(false)) return false;
      // Cuts a text down to its selected part: for a text at 5 and a selection from 7 to 9 that is
      // slice(2, 4). A negative start would count from the end of the text, hence the 0.
      const words = node.text?.slice(Math.max(0, $from.pos - pos), $to.pos - pos);
      if (words?.trim()) found.add(type.isInSet(node.marks) !== undefined);
    });
  }
  // A selection of nothing but blanks leaves the set empty and counts as unmarked.
  return found.has(true) && !found.has(false);
}

const isInSource = ({ selection }: EditorState) => selection.$from.parent.type.spec.code === true;

/** Says why a command can't be done, if the reason is that Markdown couldn't hold its outcome. */
const unless =
  (refuse: Refuse, reason: string, holds: (state: EditorState) => boolean, command: Command): Command =>
  (state, dispatch, view) => {
    if (!holds(state)) return command(state, dispatch, view);
    // A mere query stays silent. The command still counts as done, so that no later one in a chain
    // acts in its place.
    if (dispatch) refuse(reason);
    return true;
  };

/**
 * A selection that has the look only in part gets it everywhere; it is taken away only when all
 * has it, as isMarked sees it.
 */
export const toggleLook = (refuse: Refuse, type: MarkType): Command =>
  unless(refuse, IN_CODE, isInSource, toggleMark(type, null, { removeWhenPresent: false }));

/** The lines that are selected become one piece of code. */
function joinCode(tr: Transaction) {
  const { from, to } = tr.selection;
  const seams: number[] = [];
  // Seams are gathered last first, so that joining one leaves the positions of the others valid. A
  // block that begins before the selection is no seam.
  tr.doc.nodesBetween(from, to, ({ type }, pos, parent, index) => {
    if (pos > from && type === nodes.code_block && parent?.maybeChild(index - 1)?.type === type) seams.unshift(pos);
  });
  // The two positions around a seam are the end of one block and the start of the next. With "a"
  // in 0 to 3 and "b" from 3, replacing 2 to 4 gives "a\nb".
  for (const seam of seams) tr.replaceWith(seam - 1, seam + 1, schema.text('\n'));
}

/** Turns blocks into others, and back into plain ones. Their words keep their source. */
export function toggleBlock(refuse: Refuse, type: NodeType, attrs: Attrs = {}): Command {
  const toggle: Command = (state, dispatch) => {
    const { $from, from, to } = state.selection;
    // Only the attributes asked for are compared, so a heading of another level is not on, and
    // changes its level.
    const isOn = $from.parent.type === type && Object.entries(attrs).every(([name, value]) => $from.parent.attrs[name] === value);
    const next = isOn ? nodes.paragraph! : type;
    if (!setBlockType(next, attrs)(state)) return false;
    if (!dispatch) return true;
    // Turning a block off passes on none of the asked attributes, and a code block gets no origin.
    const keepSource = ({ attrs: { origin } }: Node) => ({ ...(!isOn && attrs), ...(!next.spec.code && { origin: origin as number }) });
    const { tr } = state;
    tr.setBlockType(from, to, next, keepSource);
    // Must follow setBlockType, as it looks for neighbours that are code already.
    if (next === nodes.code_block) joinCode(tr);
    dispatch(tr.scrollIntoView());
    return true;
  };
  // Only the first block of an item is refused; later ones in the same item may change.
  const isFirstInItem = (state: EditorState) => {
    const { $from } = state.selection;
    return $from.depth > 1 && $from.node(-1).type === nodes.list_item && $from.index(-1) === 0;
  };
  return unless(refuse, IN_CELL, isInTable, unless(refuse, IN_ITEM, isFirstInItem, toggle));
}

export function toggleQuote(refuse: Refuse): Command {
  return unless(refuse, IN_CELL, isInTable, (state, dispatch, view) =>
    around(state, nodes.blockquote!) ? lift(state, dispatch) : wrapIn(nodes.blockquote!)(state, dispatch, view),
  );
}

/** Makes a list, changes its kind, or takes the item out of it. */
export function toggleList(refuse: Refuse, type: NodeType): Command {
  return unless(refuse, IN_CELL, isInTable, (state, dispatch, view) => {
    const list = around(state, nodes.bullet_list!, nodes.ordered_list!);
    if (!list) return wrapInList(type)(state, dispatch, view);
    if (list.node.type === type) return liftListItem(nodes.list_item!)(state, dispatch);
    // Changes only the innermost list, and carries over whether it is loose.
    dispatch?.(state.tr.setNodeMarkup(list.pos, type, { loose: list.node.attrs.loose as boolean }));
    return true;
  });
}

const INDENT = '  ';

/** Moves the selected lines of code in, or out again. */
const shiftCode =
  (isIn: boolean): Command =>
  (state, dispatch) => {
    const { $from, $to, empty } = state.selection;
    // False hands over to the list command that comes next in indent and outdent.
    if (!isInSource(state) || !$from.sameParent($to)) return false;
    if (!dispatch) return true;
    const text = $from.parent.textContent;
    const { tr } = state;
    // Goes through the line starts from the bottom up, so that a change leaves the offsets above
    // it valid.
    for (const { index } of [...text.slice(0, $to.parentOffset).matchAll(/^/gm)].reverse()) {
      const lineEnd = text.indexOf('\n', index);
      // Stops at the first line that ends before the selection. In "a\nb\nc" with 2 to 5 selected,
      // the lines at 4 and 2 are moved, and the one at 0 ends at 1 and stays.
      if (lineEnd >= 0 && lineEnd < $from.parentOffset) break;
      const at = $from.start() + index;
      // Within a selection, empty lines before a line break get no blanks; with a mere cursor they
      // do.
      if (isIn && (empty || lineEnd !== index)) tr.insert(at, schema.text(INDENT));
      if (!isIn) tr.delete(at, at + /^(?:\t| {0,2})/.exec(text.slice(index))![0].length);
    }
    dispatch(tr.scrollIntoView());
    return true;
  };

export const indent = chainCommands(shiftCode(true), sinkListItem(nodes.list_item!));
export const outdent = chainCommands(shiftCode(false), liftListItem(nodes.list_item!));

/** Puts blocks behind the one with the cursor, or in its place when it is empty. */
function insertBlocks(make: () => Node[], cursor: number): Command {
  return (state, dispatch) => {
    const { $from, to } = state.selection;
    // The deepest block that holds both ends. Across two outermost blocks that is the document,
    // depth 0, and the command doesn't apply.
    const depth = $from.sharedDepth(to);
    if (depth === 0 || !dispatch) return depth > 0;
    const isEmpty = depth === 1 && $from.parent.type === nodes.paragraph && $from.parent.content.size === 0;
    const end = $from.after(depth);
    const at = isEmpty ? $from.before(depth) : end;
    const tr = state.tr.replaceWith(at, end, make());
    // `cursor` counts from where the new blocks begin. Behind a rule, 2 lies in the paragraph: one
    // for the rule, one for the paragraph's border.
    dispatch(tr.setSelection(TextSelection.near(tr.doc.resolve(at + cursor))).scrollIntoView());
    return true;
  };
}

/** Someone who draws a line goes on below it. */
export const insertRule = (refuse: Refuse): Command =>
  unless(refuse, IN_CELL, isInTable, insertBlocks(() => [nodes.horizontal_rule!.create(), nodes.paragraph!.create()], 2));

/** Goes on writing above all else or below it, also where that is a table or code. */
export function goToEdge(tr: Transaction, edge: 'start' | 'end'): Transaction {
  const { firstChild, lastChild, content } = tr.doc;
  const isStart = edge === 'start';
  // At the start a heading will do as well, but at the end only a plain paragraph.
  const canWrite = isStart ? firstChild!.isTextblock && !firstChild!.type.spec.code : lastChild!.type === nodes.paragraph;
  if (!canWrite) tr.insert(isStart ? 0 : content.size, nodes.paragraph!.create());
  return tr.setSelection(isStart ? Selection.atStart(tr.doc) : Selection.atEnd(tr.doc)).scrollIntoView();
}

const COLUMNS = 3;
const ROWS = 2;

function emptyTable(): Node {
  const row = (type: NodeType) => nodes.table_row!.create(null, Array.from({ length: COLUMNS }, () => type.createAndFill()!));
  return nodes.table!.create(null, [row(nodes.table_header!), ...Array.from({ length: ROWS }, () => row(nodes.table_cell!))]);
}

/**
 * 4 passes the borders of table, row, cell and paragraph, into the first head cell.
 */
export const insertTable = (refuse: Refuse): Command =>
  unless(refuse, IN_CELL, isInTable, insertBlocks(() => [emptyTable()], 4));

/** The whole link at the cursor. */
export function linkAt({ doc, selection }: EditorState): { href: string; from: number; to: number } | null {
  const { $from, from, to } = selection;
  const type = marks.link!;
  // The marks at a cursor come from the text before it, so a link that begins right behind the
  // cursor is looked for separately.
  const mark = type.isInSet($from.marks()) ?? ($from.nodeAfter && type.isInSet($from.nodeAfter.marks));
  if (!mark) return null;
  const start = $from.start();
  let [first, last] = [from, to];
  $from.parent.forEach((node, offset) => {
    const [begins, ends] = [start + offset, start + offset + node.nodeSize];
    // The address counts too: a neighbouring link that leads elsewhere isn't taken in.
    if (!mark.isInSet(node.marks) || ends < first || begins > last) return;
    first = Math.min(first, begins);
    last = Math.max(last, ends);
  });
  return doc.rangeHasMark(first, last, type) ? { href: mark.attrs.href as string, from: first, to: last } : null;
}

export const setLink =
  ({ href, text }: { href: string; text: string }): Command =>
  (state, dispatch) => {
    const mark = marks.link!.create({ href });
    const { from, to } = linkAt(state) ?? state.selection;
    const { tr } = state;
    // The text is used only where there is nothing to link; selected words and a present link keep
    // their own.
    if (from === to) tr.insert(from, schema.text(text, [mark]));
    else tr.removeMark(from, to, marks.link).addMark(from, to, mark);
    // Without this, letters typed next could become part of the link.
    dispatch?.(goOnBehind(tr).removeStoredMark(marks.link!));
    return true;
  };

export const unsetLink: Command = (state, dispatch) => {
  const { from, to } = linkAt(state) ?? state.selection;
  dispatch?.(goOnBehind(state.tr.removeMark(from, to, marks.link)));
  return true;
};

/** The next letters would take the place of words that stay selected. */
const goOnBehind = (tr: Transaction) => (tr.selection.empty ? tr : tr.setSelection(Selection.near(tr.selection.$to, -1)));

export const askForLink =
  (refuse: Refuse, ask: (present: string | null) => void): Command =>
  unless(refuse, IN_CODE, isInSource, (state, dispatch) => {
    // Changes nothing itself; null says that there is no link here yet.
    if (dispatch) ask(linkAt(state)?.href ?? null);
    return true;
  });
