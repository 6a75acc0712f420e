/*
 * Draws rows of cells as a table that scrolls sideways. Column widths are estimated from text
 * lengths before drawing, and each row gets the same widths, which is what keeps the columns in
 * line. Lengths that can't change with the block's values are remembered per cell, so a new render
 * measures little again.
 */
import { useContext } from 'react';
import { StyleSheet, View, type TextStyle } from 'react-native';

import { PROSE_SCALE, useTextScale } from '@/foundation/theme/text-scale';
import { useColors } from '@/foundation/theme/theme';
import { SideScroll } from '@/controls/side-scroll';
import { textSide } from '@/platform/layout-direction';
import { columnBox, fitColumn } from '@/prose/table-columns';

import { interpolate } from '../expressions/interpolate';
import { alignmentOf } from '../frame/alignments';
import { UiAlignContext, UiDirectionContext, useOnSurface, useUiRuntime, type UiPartProps } from '../frame/runtime';
import { UiChildren } from '../frame/ui-children';
import { collapseText } from '../inline-text';
import { type } from '../measures';
import { useOwnCard } from '../pieces/own-card';
import type { BlockScope } from '../scope';
import { tableRows, type TableRow } from '../table-rows';
import type { UiNode } from '../ui-node';
import { nodeWords } from '../words';

/**
 * Estimated width of a letter in points, followed by the narrowest and the widest column.
 */
const LETTER = 8;
const LEAST = 64;
const MOST = 240;
/** At the sides of a cell. */
const INSET = 12;

/** The cells of a table that grows, or follows a value, mostly stay the same. */
const lengths = new WeakMap<readonly UiNode[], number>();

/**
 * Counts the characters a cell shows, with its expressions filled in from `scope`. The cache is
 * keyed by the identity of the node array, so it only helps while the same array is passed again,
 * and entries go when the array does.
 */
function lengthOf(nodes: readonly UiNode[], scope: BlockScope): number {
  const known = lengths.get(nodes);
  if (known !== undefined) return known;
  const words = collapseText(nodeWords(nodes));
  const { length } = interpolate(words, scope).trim();
  // Text with a brace may hold an expression, whose length can change with the scope, so it is
  // counted anew each time.
  if (!words.includes('{')) lengths.set(nodes, length);
  return length;
}

/** Estimated from the longest text of each column. `textScale` is the phone's text size as a factor. */
export function columnsFor(rows: readonly TableRow[], scope: BlockScope, textScale = 1): number[] {
  const longest: number[] = [];
  for (const { cells } of rows)
    cells.forEach(({ nodes }, column) => {
      // Rows may differ in length; a column exists as soon as one row reaches it.
      longest[column] = Math.max(longest[column] ?? 0, lengthOf(nodes, scope));
    });
  // 11 letters give 11 * 8 + 2 * 12 = 112 points. 30 letters would give 264 and are held at 240,
  // and a single one is raised to 64.
  return longest.map((length) => fitColumn(length * LETTER * textScale + 2 * INSET, LEAST, MOST));
}

export function UiTable({ node, style }: UiPartProps) {
  const { scope } = useUiRuntime();
  const { hairline } = useColors();
  const card = useOwnCard({ overflow: 'hidden', paddingVertical: 2 });
  const textScale = useTextScale(PROSE_SCALE);
  const rows = tableRows(node.children);
  // Stands after the hooks, so that their order stays the same when rows appear later.
  if (rows.length === 0) return null;
  // Text smaller than normal doesn't narrow the columns; only larger text widens them.
  const columns = columnsFor(rows, scope, Math.max(1, textScale));
  // Only a first row made up entirely of headings is a header. The length check is needed because
  // `every` is true for a row without cells.
  const hasHeader = rows[0]!.cells.length > 0 && rows[0]!.cells.every(({ heading }) => heading);
  return (
    <View role="table" style={[{ minWidth: 0 }, card, style]}>
      <SideScroll style={styles.grow}>
        <View style={styles.grow}>
          {rows.map((row, index) => (
            <View key={row.key} role="row">
              {index > 0 && <View style={{ height: StyleSheet.hairlineWidth, backgroundColor: hairline }} />}
              <Cells row={row} columns={columns} isHeader={hasHeader && index === 0} />
            </View>
          ))}
        </View>
      </SideScroll>
    </View>
  );
}

/** Nothing for the side where lines begin. */
function sideOf(word: string | undefined) {
  const side = alignmentOf(word)?.text;
  return side === 'center' || side === 'right' ? side : undefined;
}

const HEAD: TextStyle = { fontSize: 14, lineHeight: 19, fontWeight: '500' };

interface CellsProps {
  row: TableRow;
  columns: readonly number[];
  isHeader: boolean;
}

/**
 * Goes through the columns and not the row's cells, so a short row still gets empty boxes and
 * keeps its place in the grid.
 */
function Cells({ row, columns, isHeader }: CellsProps) {
  const { foreground, foregroundMuted } = useColors();
  const onSurface = useOnSurface();
  const direction = useContext(UiDirectionContext);
  const look = isHeader ? { style: HEAD, color: foregroundMuted } : { style: type.subtitle, color: foreground };
  return (
    <View style={styles.row}>
      {columns.map((width, column) => {
        // Undefined where the row ends before this column.
        const cell = row.cells[column];
        return (
          <View
            key={column}
            role={isHeader ? 'columnheader' : 'cell'}
            style={[
              styles.cell,
              columnBox(width),
              // In line with what else stands on the card.
              onSurface && column === 0 && { paddingStart: 0 },
              onSurface && column === columns.length - 1 && { paddingEnd: 0 },
            ]}
          >
            {cell && (
              <UiAlignContext value={textSide(direction, sideOf(cell.align))}>
                <UiChildren nodes={cell.nodes} look={look} />
              </UiAlignContext>
            )}
          </View>
        );
      })}
    </View>
  );
}

/**
 * `columnsFor` adds `INSET` twice to each width, so the padding here has to stay the same on both
 * sides.
 */
const styles = StyleSheet.create({
  grow: { flexGrow: 1 },
  row: { flexDirection: 'row' },
  cell: { paddingStart: INSET, paddingEnd: INSET, paddingVertical: 9 },
});
