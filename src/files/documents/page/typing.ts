/*
 * Collects what typed signs and keys do in the text into a list of plugins. Input rules turn
 * Markdown signs into blocks and looks as they are completed, and the commands below are bound to
 * keys at the end. Order decides in two places: a chain stops at the first command that returns
 * true, and an earlier plugin gets a key before a later one. So the special cases stand before the
 * general ones, and the library's base keys come last.
 */
import { baseKeymap, chainCommands, exitCode, newlineInCode, setBlockType } from 'prosemirror-commands';
import { redo, undo } from 'prosemirror-history';
import { InputRule, inputRules, textblockTypeInputRule, undoInputRule, wrappingInputRule } from 'prosemirror-inputrules';
import { keymap } from 'prosemirror-keymap';
import type { MarkType } from 'prosemirror-model';
import { splitListItem } from 'prosemirror-schema-list';
import { NodeSelection, type Command, type Plugin } from 'prosemirror-state';
import { isInTable } from 'prosemirror-tables';

import { goToEdge, indent, isMarked, outdent, toggleLook, type Refuse } from './commands';
import { followAddress } from './follow-address';
import { schema } from './schema';
import { systemUndo } from './system-undo';
import { nextCell, previousCell } from './table-commands';
import { untoldKeys } from './untold-keys';

const { nodes, marks } = schema;

/** Signs around words that become a look once the last one is typed. */
const look = (pattern: RegExp, type: MarkType) =>
  new InputRule(pattern, (state, match, start, end) => {
    const words = match[2]!;
    // In a code block, or where part of the match has the look of code, signs are literal. Null
    // lets the sign be typed as usual.
    if (state.selection.$from.parent.type.spec.code || state.doc.rangeHasMark(start, end, marks.code!)) return null;
    const from = start + match[0].indexOf(match[1]!);
    // Take `**red**` beginning at 5. When the last star is typed the text is `**red*` and `end` is
    // 11. First 10 to 11 is deleted, then 5 to 7: the later piece goes first, so the earlier
    // positions still hold. `red` is left at 5 to 8.
    const signs = match[1]!.length;
    // The last sign was typed but is not there yet.
    const tr = state.tr.delete(from + signs + words.length, end).delete(from, from + signs);
    // Without removing the stored mark, the next letter typed would take on the look too.
    return tr.addMark(from, from + words.length, type.create()).removeStoredMark(type);
  });

/**
 * While `**red**` is typed, the text passes through `**red*`. The rule for one star refuses a
 * first star that has another beside it, so it doesn't fire too early. A typed number joins the
 * numbered list above only if it goes on counting: a list that starts at 3 and has two items takes
 * 5.
 */
const rules = inputRules({
  rules: [
    textblockTypeInputRule(/^(#{1,6})\s$/, nodes.heading!, (match) => ({ level: match[1]!.length })),
    wrappingInputRule(/^\s*>\s$/, nodes.blockquote!),
    wrappingInputRule(/^\s*([-*+])\s$/, nodes.bullet_list!),
    wrappingInputRule(
      /^(\d{1,9})\.\s$/,
      nodes.ordered_list!,
      (match) => ({ start: Number(match[1]) }),
      (match, list) => list.childCount + (list.attrs.start as number) === Number(match[1]),
    ),
    look(/(?<!\*)(\*\*)(?=\S)([^*]*[^*\s])\*\*$/, marks.strong!),
    look(/(?<![\w_])(__)(?=\S)([^_]*[^_\s])__$/, marks.strong!),
    look(/(?<![\w*])(\*)(?=[^\s*])([^*]*[^*\s])\*$/, marks.em!),
    look(/(?<![\w_])(_)(?=[^\s_])([^_]*[^_\s])_$/, marks.em!),
    look(/(~~)(?=\S)([^~]*[^~\s])~~$/, marks.strike!),
    look(/(?<!`)(`)([^`]+)`$/, marks.code!),
    new InputRule(/^\[([ x]?)\]\s$/i, (state, match, start, end) => {
      const { $from } = state.selection;
      // Only the first block of an item can get a box. The depth is checked first, so that there
      // is a block around the paragraph to ask about.
      if ($from.depth < 2 || $from.node(-1).type !== nodes.list_item || $from.index(-1) > 0) return null;
      const checked = match[1]!.toLowerCase() === 'x';
      // The position before the item lies ahead of the deleted signs, so it is still right after
      // the deletion. `[]` and `[ ]` give an open task, `[x]` a done one.
      return state.tr.delete(start, end).setNodeMarkup($from.before(-1), null, { ...$from.node(-1).attrs, checked });
    }),
  ],
});

/**
 * Applies anywhere and returns true, so in a chain nothing after it is reached.
 */
const breakLine: Command = (state, dispatch) => {
  dispatch?.(state.tr.replaceSelectionWith(nodes.hard_break!.create()).scrollIntoView());
  return true;
};

/** Three backticks begin code as their line ends. The language may stand behind them. */
const beginCode: Command = (state, dispatch) => {
  const { $from, empty } = state.selection;
  const { parent } = $from;
  // Undefined means that this is no opening line, while an empty string is a fence without a
  // language. That is why the next line compares with undefined instead of testing for a truthy
  // value.
  const language = parent.type === nodes.paragraph ? /^```([\w+#.-]*)$/.exec(parent.textContent)?.[1] : undefined;
  // The call without a dispatch asks whether code may stand here. In a table cell, or as the first
  // block of a list item, it may not.
  if (!empty || language === undefined || $from.parentOffset < parent.content.size || !setBlockType(nodes.code_block!)(state)) return false;
  // The start of the block isn't moved by the deletion, so it can be used again to change the
  // type.
  dispatch?.(state.tr.delete($from.start(), $from.end()).setBlockType($from.start(), $from.start(), nodes.code_block!, { language }).scrollIntoView());
  return true;
};

/** A second empty line at the end leaves the code. */
const leaveCode: Command = (state, dispatch, view) => {
  const { $from, empty } = state.selection;
  if (!empty || !$from.parent.type.spec.code || $from.parentOffset < $from.parent.content.size) return false;
  // With the cursor behind `a` and a line end, Enter leaves the code. Behind `a` alone it falls
  // through to the command that adds a line.
  if (!$from.parent.textContent.endsWith('\n')) return false;
  if (!dispatch) return true;
  dispatch(state.tr.delete($from.pos - 1, $from.pos));
  // The dispatch above has made `state` outdated, so leaving the code has to start from the
  // present state of the view.
  return view ? exitCode(view.state, view.dispatch) : true;
};

/** Nothing else leads above code that begins the document. */
const writeAboveCode: Command = (state, dispatch, view) => {
  const { $head, empty } = state.selection;
  const isFirst = $head.depth === 1 && $head.index(0) === 0 && $head.parent.type.spec.code;
  // Only the view knows how lines wrap, so without one the command declines. In a lower line the
  // key moves up as usual.
  if (!isFirst || !empty || !view?.endOfTextblock('up', state)) return false;
  dispatch?.(goToEdge(state.tr, 'start'));
  return true;
};

/** At the end of a line letters would go on in the look of the code before them. */
const leaveCodeLook =
  (side: 'left' | 'right'): Command =>
  (state, dispatch, view) => {
    const { $head, empty } = state.selection;
    const isAtBreak = side === 'right' && $head.nodeAfter?.type === nodes.hard_break;
    // The end of a block is on the right in most scripts, but on the left in Hebrew. Both arrows
    // are bound, and the view tells which one leads out. The cursor stays in place; only the look
    // of the next letter changes.
    if (!empty || !isMarked(state, marks.code!) || !(isAtBreak || (!$head.nodeAfter && view?.endOfTextblock(side, state)))) return false;
    dispatch?.(state.tr.removeStoredMark(marks.code!));
    return true;
  };

const leaveNestedItem: Command = (state, dispatch, view) => {
  const { $head, empty } = state.selection;
  // From the inside out there are the paragraph, its item, the inner list and the outer item,
  // hence the steps -1 and -3. A depth above 3 makes sure that -3 exists.
  const isAtStart = $head.depth > 3 && $head.node(-1).type === nodes.list_item && $head.index(-1) === 0 && $head.parentOffset === 0;
  return isAtStart && empty && $head.node(-3).type === nodes.list_item && outdent(state, dispatch, view);
};

/** Where these keys can't join blocks they select the next one. The key after that would empty a whole table. */
const sparingTables =
  (command: Command): Command =>
  (state, dispatch, view) => {
    // The transaction is dropped, but the command still returns true, so the key counts as handled
    // and nothing happens.
    const spare: typeof dispatch = (tr) => {
      const { selection } = tr;
      if (!(selection instanceof NodeSelection && selection.node.type === nodes.table)) dispatch?.(tr);
    };
    return command(state, dispatch && spare, view);
  };
const blockKeys = Object.fromEntries(Object.entries(baseKeymap).map(([key, command]) => [key, sparingTables(command)]));

/**
 * A cell holds a single paragraph, so Enter can't split it and puts in a line break.
 */
const breakInCell: Command = (state, dispatch, view) => isInTable(state) && breakLine(state, dispatch, view);

const leaveEmptyItem: Command = (state, dispatch, view) =>
  state.selection.$from.parent.content.size === 0 && leaveNestedItem(state, dispatch, view);

/** The next task is still to be done. */
const splitItem: Command = (state, dispatch) => {
  const { $from } = state.selection;
  const item = $from.depth > 1 ? $from.node(-1) : null;
  if (item?.type !== nodes.list_item) return false;
  // The new item was not read from the source, so it must not carry the origin of the old one. A
  // plain item stays plain with null, and a task begins unchecked.
  return splitListItem(nodes.list_item!, { origin: null, checked: item.attrs.checked === null ? null : false })(state, dispatch);
};

/** The key never leaves the document: what is typed next would go nowhere. */
const onTab =
  (inTable: Command, elsewhere: Command): Command =>
  (state, dispatch, view) => {
    // The answer of the inner command is ignored. In a list item that can't be indented the key
    // does nothing, instead of moving the focus.
    (isInTable(state) ? inTable : elsewhere)(state, dispatch, view);
    return true;
  };

/**
 * Backspace first tries to undo an input rule, which brings back the signs just typed. For Enter,
 * `leaveCode` has to stand before `newlineInCode`, which accepts any place in code, and
 * `breakInCell` before the commands for items.
 */
export function typing(refuse: Refuse): Plugin[] {
  return [
    rules,
    untoldKeys,
    systemUndo,
    followAddress,
    keymap({
      'Mod-b': toggleLook(refuse, marks.strong!),
      'Mod-i': toggleLook(refuse, marks.em!),
      'Mod-e': toggleLook(refuse, marks.code!),
      'Mod-z': undo,
      'Shift-Mod-z': redo,
      'Mod-y': redo,
      Backspace: chainCommands(undoInputRule, leaveNestedItem),
      Enter: chainCommands(beginCode, leaveCode, newlineInCode, breakInCell, leaveEmptyItem, splitItem),
      'Shift-Enter': chainCommands(newlineInCode, breakLine),
      'Mod-Enter': chainCommands(exitCode, breakLine),
      Tab: onTab(nextCell, indent),
      'Shift-Tab': onTab(previousCell, outdent),
      ArrowUp: writeAboveCode,
      ArrowLeft: leaveCodeLook('left'),
      ArrowRight: leaveCodeLook('right'),
    }),
    keymap(blockKeys),
  ];
}
