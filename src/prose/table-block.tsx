/*
 * Draws a Markdown table as rows of cells with set widths, inside a view that scrolls sideways.
 * The table's source gives the reading direction, which sets the layout and the side of each
 * column; the header and the rows then share one list of columns. While a table grows, a cell is
 * compared by its source text and not by its tokens, so finished cells need no new drawing.
 */
import type { Tokens } from 'marked';
import { memo, useMemo } from 'react';
import { StyleSheet, useWindowDimensions, View, type TextStyle } from 'react-native';

import { SideScroll } from '@/controls/side-scroll';
import { Surface } from '@/controls/surface';
import { layoutDirection, textSide } from '@/platform/layout-direction';

import type { FadeClock } from './fade-clock';
import { useInk } from './inks';
import { readingDirection } from './markup-text';
import { ProseText } from './prose-text';
import { useRowsDrawn } from './rows-in-steps';
import { CELL_INSET, columnBox, columnWidths } from './table-columns';

interface Shared {
  path: string;
  fade?: FadeClock;
  /** The sources of the link definitions that the cells' links were resolved with. */
  definitions?: string;
}

interface Column {
  width: number;
  /** The same for all cells: figures stand under their heading, whichever way it runs. */
  align: TextStyle['textAlign'];
}

export function TableBlock({ table, ...shared }: Shared & { table: Tokens.Table }) {
  const direction = readingDirection(table.raw);
  const columns = useColumns(table, direction);
  // Where rows come in steps, a table with 4 columns starts with 300 / 4 = 75 of them; elsewhere
  // all are drawn at once.
  const drawn = useRowsDrawn(table.rows.length, columns.length);
  return (
    <Surface style={layoutDirection(direction)}>
      <SideScroll style={styles.grow}>
        <View role="table" style={styles.grow}>
          <RowView {...shared} cells={table.header} columns={columns} name="h" />
          {table.rows.slice(0, drawn).map((cells, index) => (
            <RowView key={index} {...shared} cells={cells} columns={columns} name={index} />
          ))}
        </View>
      </SideScroll>
    </Surface>
  );
}

/** The same list until a column changes, so that the rows of a growing table are left alone. */
function useColumns(table: Tokens.Table, direction: 'ltr' | 'rtl'): readonly Column[] {
  const widths = columnWidths(table, useWindowDimensions().fontScale);
  // Widths are a new array at each drawing, but equal contents give an equal string, and the memo
  // then returns the list it already has. A side that is undefined drops out of the JSON and reads
  // back as undefined.
  const columns = JSON.stringify(widths.map((width, index) => ({ width, align: textSide(direction, table.align[index] ?? undefined) })));
  return useMemo(() => JSON.parse(columns) as Column[], [columns]);
}

interface RowProps extends Shared {
  cells: readonly Tokens.TableCell[];
  columns: readonly Column[];
  /** The row's index; "h" for the header. */
  name: number | 'h';
}

/**
 * The header has no line above it; the other rows bring their own. A cell beyond the last column
 * gets width 0.
 */
const RowView = memo(function RowView({ cells, columns, name, path, fade, definitions }: RowProps) {
  const ink = useInk();
  return (
    <>
      {name !== 'h' && <View style={[styles.line, ink.hairline]} />}
      <View role="row" style={styles.row}>
        {cells.map((cell, index) => (
          <CellView
            key={index}
            cell={cell}
            isHead={name === 'h'}
            width={columns[index]?.width ?? 0}
            align={columns[index]?.align}
            fade={fade}
            fadeKey={`${path}|${name}.${index}`}
            definitions={definitions}
          />
        ))}
      </View>
    </>
  );
});

interface CellProps extends Column, Omit<Shared, 'path'> {
  cell: Tokens.TableCell;
  isHead: boolean;
  /**
   * Unlike within the table: with path "3", the first heading is "3|h.0" and the second cell of
   * the first row "3|0.1".
   */
  fadeKey: string;
}

/** The tokens of a growing table are new at every step; the sources of its cells are not. */
const looksTheSame = (before: CellProps, after: CellProps) =>
  before.cell.text === after.cell.text &&
  before.isHead === after.isHead &&
  before.width === after.width &&
  before.align === after.align &&
  (before.fade === after.fade || !after.fade) &&
  before.fadeKey === after.fadeKey &&
  before.definitions === after.definitions;

/**
 * Definitions are compared though not used here: when a link's definition arrives, the cell's text
 * stays the same and only its tokens change, so without the comparison the link would stay
 * unresolved. A clock that is taken away causes no drawing by itself; a different one does.
 */
const CellView = memo(function CellView({ cell, isHead, width, align, fade, fadeKey }: CellProps) {
  return (
    <View role={isHead ? 'columnheader' : 'cell'} style={[styles.cell, columnBox(width)]}>
      <ProseText tokens={cell.tokens} role={isHead ? 'head' : 'cell'} align={align} fade={fade} fadeKey={fadeKey} />
    </View>
  );
}, looksTheSame);

const styles = StyleSheet.create({
  grow: { flexGrow: 1 },
  row: { flexDirection: 'row' },
  line: { height: StyleSheet.hairlineWidth },
  cell: { paddingHorizontal: CELL_INSET, paddingVertical: 8 },
});
