/*
 * Moves between table cells, and removes rows and columns while keeping the cursor in the table.
 * The commands hand the library a dispatch of their own, which adds a selection to the finished
 * transaction before it goes on to the real one. Without a dispatch they only tell whether they
 * apply.
 */
import { chainCommands } from 'prosemirror-commands';
import { Selection, TextSelection, type Command } from 'prosemirror-state';
import { addRowAfter, deleteColumn, deleteRow, goToNextCell, isInTable, selectedRect, TableMap, type TableRect } from 'prosemirror-tables';

import { schema } from './schema';

/** Behind the last cell a new row begins. */
export const nextCell: Command = chainCommands(goToNextCell(1), (state, dispatch) => {
  if (!isInTable(state)) return false;
  const { table, tableStart } = selectedRect(state);
  const enter: typeof dispatch = (tr) => {
    // The size is that of the table before the change. Its old end is where the new last row
    // begins.
    const newRow = tr.doc.resolve(tableStart + table.content.size);
    dispatch?.(tr.setSelection(TextSelection.near(newRow)).scrollIntoView());
  };
  return addRowAfter(state, dispatch && enter);
});

export const previousCell: Command = goToNextCell(-1);

/** Takes away some of a table, never all. The cursor stays in it, and so do the tools for it. */
const shrink =
  (remove: Command, isAll: (selected: TableRect) => boolean): Command =>
  (state, dispatch) => {
    if (!isInTable(state)) return false;
    const selected = selectedRect(state);
    if (isAll(selected)) return false;
    const stay: typeof dispatch = (tr) => {
      const { tableStart, top, left } = selected;
      const { map, width, height } = TableMap.get(tr.doc.nodeAt(tableStart - 1)!);
      // Whichever row is the first has the headings.
      for (const head of new Set(map.slice(0, width))) {
        // Changing the type of a cell moves no positions, so the map stays valid through the loop
        // and below. The set is needed because a cell that spans columns stands in the map several
        // times.
        const at = tableStart + head;
        tr.setNodeMarkup(at, schema.nodes.table_header, tr.doc.nodeAt(at)!.attrs);
      }
      // After the last of three rows is gone, `top` is 2 and the height 2, so row 1 is taken.
      const cell = map[Math.min(top, height - 1) * width + Math.min(left, width - 1)]!;
      dispatch?.(tr.setSelection(Selection.near(tr.doc.resolve(tableStart + cell + 1))).scrollIntoView());
    };
    return remove(state, dispatch && stay);
  };

export const removeRow = shrink(deleteRow, ({ top, bottom, map }) => top === 0 && bottom === map.height);
export const removeColumn = shrink(deleteColumn, ({ left, right, map }) => left === 0 && right === map.width);
