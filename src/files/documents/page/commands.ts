import { lift, setBlockType, toggleMark, wrapIn } from 'prosemirror-commands';
import type { Attrs, MarkType, Node, NodeType } from 'prosemirror-model';
import { liftListItem, sinkListItem, wrapInList } from 'prosemirror-schema-list';
import { TextSelection, type Command, type EditorState } from 'prosemirror-state';
import { isInTable } from 'prosemirror-tables';

import { IN_CELL, IN_CODE, IN_ITEM } from './refusals';
import { schema } from './schema';

const { nodes, marks } = schema;

export type Refuse = (message: string) => void;

/** The innermost block of these types around the selection. */
export function around(state: EditorState, ...types: NodeType[]): { node: Node; pos: number } | null {
  const { $from } = state.selection;
  for (let depth = $from.depth; depth > 0; depth--) {
    const node = $from.node(depth);
    if (types.includes(node.type)) return { node, pos: $from.before(depth) };
  }
  return null;
}

export const isMarked = ({ selection, storedMarks, doc }: EditorState, type: MarkType): boolean =>
  selection.empty
    ? type.isInSet(storedMarks ?? selection.$from.marks()) !== undefined
    : doc.rangeHasMark(selection.from, selection.to, type);

const isInSource = ({ selection }: EditorState) => selection.$from.parent.type.spec.code === true;

/** Says why a command can't be done, if the reason is that Markdown couldn't hold its outcome. */
const unless =
  (refuse: Refuse, reason: string, holds: (state: EditorState) => boolean, command: Command): Command =>
  (state, dispatch, view) => {
    if (!holds(state)) return command(state, dispatch, view);
    if (dispatch) refuse(reason);
    return true;
  };

export const toggleLook = (refuse: Refuse, type: MarkType): Command => unless(refuse, IN_CODE, isInSource, toggleMark(type));

/** Turns blocks into others, and back into plain ones. Their words keep their source. */
export function toggleBlock(refuse: Refuse, type: NodeType, attrs: Attrs = {}): Command {
  const toggle: Command = (state, dispatch) => {
    const { $from, from, to } = state.selection;
    const isOn = $from.parent.type === type && Object.entries(attrs).every(([name, value]) => $from.parent.attrs[name] === value);
    const next = isOn ? nodes.paragraph! : type;
    if (!setBlockType(next, attrs)(state)) return false;
    const keepSource = ({ attrs: { origin } }: Node) => ({ ...(!isOn && attrs), ...(!next.spec.code && { origin: origin as number }) });
    dispatch?.(state.tr.setBlockType(from, to, next, keepSource).scrollIntoView());
    return true;
  };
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
    dispatch?.(state.tr.setNodeMarkup(list.pos, type, { loose: list.node.attrs.loose as boolean }));
    return true;
  });
}

export const indent: Command = sinkListItem(nodes.list_item!);
export const outdent: Command = liftListItem(nodes.list_item!);

/** Puts blocks behind the one with the cursor, or in its place when it is empty. */
function insertBlocks(make: () => Node[], cursor: number): Command {
  return (state, dispatch) => {
    const { $from, to } = state.selection;
    const depth = $from.sharedDepth(to);
    if (depth === 0 || !dispatch) return depth > 0;
    const isEmpty = depth === 1 && $from.parent.type === nodes.paragraph && $from.parent.content.size === 0;
    const end = $from.after(depth);
    const at = isEmpty ? $from.before(depth) : end;
    const tr = state.tr.replaceWith(at, end, make());
    dispatch(tr.setSelection(TextSelection.near(tr.doc.resolve(at + cursor))).scrollIntoView());
    return true;
  };
}

/** Someone who draws a line goes on below it. */
export const insertRule = (refuse: Refuse): Command =>
  unless(refuse, IN_CELL, isInTable, insertBlocks(() => [nodes.horizontal_rule!.create(), nodes.paragraph!.create()], 2));

const COLUMNS = 3;
const ROWS = 2;

function emptyTable(): Node {
  const row = (type: NodeType) => nodes.table_row!.create(null, Array.from({ length: COLUMNS }, () => type.createAndFill()!));
  return nodes.table!.create(null, [row(nodes.table_header!), ...Array.from({ length: ROWS }, () => row(nodes.table_cell!))]);
}

export const insertTable = (refuse: Refuse): Command =>
  unless(refuse, IN_CELL, isInTable, insertBlocks(() => [emptyTable()], 4));

/** The whole link at the cursor. */
export function linkAt({ doc, selection }: EditorState): { href: string; from: number; to: number } | null {
  const { $from, from, to } = selection;
  const type = marks.link!;
  const mark = type.isInSet($from.marks()) ?? ($from.nodeAfter && type.isInSet($from.nodeAfter.marks));
  if (!mark) return null;
  const start = $from.start();
  let [first, last] = [from, to];
  $from.parent.forEach((node, offset) => {
    const [begins, ends] = [start + offset, start + offset + node.nodeSize];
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
    if (from === to) tr.insert(from, schema.text(text, [mark]));
    else tr.removeMark(from, to, marks.link).addMark(from, to, mark);
    dispatch?.(tr.removeStoredMark(marks.link!));
    return true;
  };

export const unsetLink: Command = (state, dispatch) => {
  const { from, to } = linkAt(state) ?? state.selection;
  dispatch?.(state.tr.removeMark(from, to, marks.link));
  return true;
};

export const askForLink =
  (refuse: Refuse, ask: (present: string | null) => void): Command =>
  unless(refuse, IN_CODE, isInSource, (state, dispatch) => {
    if (dispatch) ask(linkAt(state)?.href ?? null);
    return true;
  });
