import type { Tokens } from 'marked';
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';

import { Surface } from '@/controls/surface';
import { useTextScale } from '@/foundation/theme/text-scale';
import { DirectedView } from '@/platform/directed-view';

import type { FadeClock } from './fade-clock';
import { useInk } from './inks';
import { readingDirection } from './markup-text';
import { ProseText } from './prose-text';
import { SideScroll } from './side-scroll';
import { CELL_INSET, columnBox, columnWidths } from './table-columns';
import { DENSE_SCALE } from './text-shapes';

interface Shared {
  fade?: FadeClock;
  /** The sources of the link definitions that the cells' links were resolved with. */
  definitions?: string;
}

interface TableBlockProps extends Shared {
  table: Tokens.Table;
  path?: string;
}

export function TableBlock({ table, path = '', ...shared }: TableBlockProps) {
  const ink = useInk();
  const widths = columnWidths(table, useTextScale(DENSE_SCALE));

  const cells = (row: readonly Tokens.TableCell[], rowKey: string | number, isHead = false) => (
    <View style={styles.row}>
      {row.map((cell, column) => (
        <CellView
          key={column}
          {...shared}
          cell={cell}
          isHead={isHead}
          width={widths[column] ?? 0}
          align={table.align[column] ?? undefined}
          fadeKey={`${path}|${rowKey}.${column}`}
        />
      ))}
    </View>
  );

  return (
    <DirectedView direction={readingDirection(table.raw)}>
      <Surface>
        <SideScroll style={styles.grow}>
          <View style={styles.grow}>
            {cells(table.header, 'h', true)}
            {table.rows.map((row, index) => (
              <View key={index}>
                <View style={[styles.line, ink.hairline]} />
                {cells(row, index)}
              </View>
            ))}
          </View>
        </SideScroll>
      </Surface>
    </DirectedView>
  );
}

interface CellProps extends Shared {
  cell: Tokens.TableCell;
  isHead: boolean;
  width: number;
  align?: 'left' | 'center' | 'right';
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

export const CellView = memo(function CellView({ cell, isHead, width, align, fade, fadeKey }: CellProps) {
  return (
    <View style={[styles.cell, columnBox(width)]}>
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
