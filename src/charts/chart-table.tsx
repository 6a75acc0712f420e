/*
 * Shows a chart's numbers as a table with a fixed head above rows that scroll. ChartTable measures
 * its width, gets the columns and cells from chartTable and widens the first column to fill spare
 * room; nothing is drawn until the width is known. Rows draws a window of up to three pages and
 * replaces the rest with padding. That works only while each row is exactly as high as the
 * rowHeight it is given, so the styles and that sum share the same constants.
 */
import { memo, useState } from 'react';
import { ScrollView, Text, useWindowDimensions, View, type NativeScrollEvent, type NativeSyntheticEvent } from 'react-native';

import { SideScroll } from '@/controls/side-scroll';
import { clamp } from '@/foundation/clamp';
import { createThemedStyles } from '@/foundation/theme/theme';
import type { ChartSpec } from '@/message/readers/chart';

import { CELL_SIZE, chartTable, TITLE_SIZE, type Table, type TableColumn } from './table';
import { useLaidWidth } from './use-laid-width';

const MOST_SCALE = 1.3;
/**
 * This, PADDING and RULE feed both the styles and the rowHeight. At a scale of 1 a row is 18 + 16
 * + 1 = 35 high, and at 1.3 it is 40.4.
 */
const LINE = 18;
const PADDING = 8;
const RULE = 1;
/** Only the rows near the visible ones are drawn, by the pageful. */
const PAGE = 30;

interface ChartTableProps {
  spec: ChartSpec;
  /** That of the chart in whose place it stands. */
  height: number;
}

/** A chart's numbers. Its head stays while the rows scroll, and all of it scrolls sideways when it is too wide. */
export const ChartTable = memo(function ChartTable({ spec, height }: ChartTableProps) {
  const { width, box } = useLaidWidth();
  // Has the same upper limit as the cells' maxFontSizeMultiplier; with different limits, the text
  // and the computed row height would drift apart.
  const scale = clamp(useWindowDimensions().fontScale, 1, MOST_SCALE);
  const table = chartTable(spec, scale);
  const total = table.columns.reduce((sum, column) => sum + column.width, 0);
  const [first, ...others] = table.columns;
  // Columns of 100, 60 and 60 in a width of 300 leave 80 over, so the first becomes 180. When the
  // columns are too wide the max gives 0, and SideScroll takes over.
  const columns = first ? [{ ...first, width: first.width + Math.max(width - total, 0) }, ...others] : [];
  return (
    <View {...box} role="table" aria-label={`${spec.title}, table`} style={{ height }}>
      {width > 0 && (
        <SideScroll>
          <View style={{ width: Math.max(total, width), height }}>
            <Cells texts={columns.map(({ title }) => title)} columns={columns} isHead />
            <Rows rows={table.rows} columns={columns} rowHeight={LINE * scale + 2 * PADDING + RULE} />
          </View>
        </SideScroll>
      )}
    </View>
  );
});

interface RowsProps {
  rows: Table['rows'];
  columns: readonly TableColumn[];
  rowHeight: number;
}

function Rows({ rows, columns, rowHeight }: RowsProps) {
  // Holds a page and not the offset, so scrolling within one page sets the same number and draws
  // nothing new.
  const [scrolledTo, setPage] = useState(0);
  // The chart may have lost rows since then.
  const page = Math.min(scrolledTo, Math.floor(rows.length / PAGE));
  // With rows 35 high, an offset of 2200 is row 62 and so page 2. The max catches the negative
  // offsets of a bounce at the top.
  const scrolled = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) =>
    setPage(Math.max(0, Math.floor(nativeEvent.contentOffset.y / rowHeight / PAGE)));
  // Takes in the page before and the page after: page 2 draws rows 30 to 119, or fewer if the list
  // ends sooner. The paddings stand for the other rows and keep the full scroll height.
  const start = Math.max(0, page - 1) * PAGE;
  const end = Math.min(rows.length, (page + 2) * PAGE);
  return (
    <ScrollView
      nestedScrollEnabled
      scrollsToTop={false}
      showsVerticalScrollIndicator={false}
      scrollEventThrottle={32}
      onScroll={scrolled}
      contentContainerStyle={{ paddingTop: start * rowHeight, paddingBottom: (rows.length - end) * rowHeight }}
    >
      {rows.slice(start, end).map(({ key, cells }) => (
        <Cells key={key} texts={cells} columns={columns} height={rowHeight} />
      ))}
    </ScrollView>
  );
}

interface CellsProps {
  texts: readonly string[];
  columns: readonly TableColumn[];
  isHead?: boolean;
  /**
   * The head leaves it out and is as high as its text and padding.
   */
  height?: number;
}

function Cells({ texts, columns, isHead = false, height }: CellsProps) {
  const styles = useStyles();
  return (
    <View role="row" style={[styles.row, !isHead && styles.ruled, { height }]}>
      {columns.map(({ numbers, width }, index) => (
        <View key={index} role={isHead ? 'columnheader' : 'cell'} style={{ width }}>
          <Text
            numberOfLines={1}
            maxFontSizeMultiplier={MOST_SCALE}
            style={[isHead ? styles.title : numbers ? styles.figure : styles.name, numbers && styles.right]}
          >
            {texts[index]}
          </Text>
        </View>
      ))}
    </View>
  );
}

const useStyles = createThemedStyles((colors) => ({
  row: { flexDirection: 'row', paddingVertical: PADDING },
  ruled: { borderTopWidth: RULE, borderTopColor: colors.hairline },
  title: { fontSize: TITLE_SIZE, lineHeight: LINE, fontWeight: '500', color: colors.foregroundMuted },
  figure: { fontSize: CELL_SIZE, lineHeight: LINE, fontVariant: ['tabular-nums'], color: colors.foregroundSoft },
  name: { fontSize: CELL_SIZE, lineHeight: LINE, color: colors.foreground, paddingRight: 8 },
  right: { textAlign: 'right' },
}));
