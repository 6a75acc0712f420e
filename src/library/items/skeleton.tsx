/*
 * Draws blank shapes where the cards or rows of a list will stand, and gives way to NotLoaded once
 * useLateWords returns something. Gaps and paddings come from the same layout constants as the
 * real list, so less moves when the items arrive. The shapes are hidden from assistive technology.
 */
import { StyleSheet, View } from 'react-native';

import { useLateWords } from '@/foundation/backend/use-late-words';
import { useColors } from '@/foundation/theme/theme';

import { GRID_GAP, GUTTER, ROW_GAP, ROW_PADDING, ROW_TILE } from '../layout';
import type { LibraryLayout } from '../layout-pref';
import { NotLoaded } from './not-loaded';

/**
 * Widths of the names, in points. They are React keys as well, so no number may stand here twice.
 */
const ROWS = [150, 110, 190, 130, 170, 100, 140];
/**
 * Heights of the cards, column by column. Within a column they must differ for the same reason;
 * across columns 110 and 170 may repeat.
 */
const COLUMNS = [
  [150, 110, 170],
  [110, 170, 130],
];

/** Stands where a list will be. */
export function LibrarySkeleton({ layout }: { layout: LibraryLayout }) {
  const fill = { backgroundColor: useColors().sheetCard };
  const late = useLateWords();
  // Asked after both hooks, which must run on each render.
  if (late) return <NotLoaded error={late} />;
  if (layout === 'list') {
    return (
      <View aria-hidden style={styles.list}>
        {ROWS.map((width) => (
          <View key={width} style={styles.row}>
            <View style={[styles.tile, fill]} />
            <View style={styles.words}>
              <View style={[styles.bar, fill, { width }]} />
              <View style={[styles.shortBar, fill]} />
            </View>
          </View>
        ))}
      </View>
    );
  }
  return (
    <View aria-hidden style={styles.grid}>
      {COLUMNS.map((heights, column) => (
        <View key={column} style={styles.column}>
          {heights.map((height) => (
            <View key={height} style={styles.card}>
              <View style={[styles.page, fill, { height }]} />
              <View style={[styles.bar, fill, styles.cardName]} />
            </View>
          ))}
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  list: { alignSelf: 'stretch', gap: StyleSheet.hairlineWidth },
  row: { flexDirection: 'row', alignItems: 'center', gap: ROW_GAP, paddingHorizontal: GUTTER, paddingVertical: ROW_PADDING },
  tile: { width: ROW_TILE, height: ROW_TILE, borderRadius: 10, borderCurve: 'continuous' },
  words: { gap: 8 },
  bar: { height: 12, borderRadius: 6 },
  shortBar: { width: 90, height: 10, borderRadius: 5 },
  grid: { alignSelf: 'stretch', flexDirection: 'row', alignItems: 'flex-start', gap: GRID_GAP, paddingHorizontal: GUTTER },
  column: { flex: 1, gap: GRID_GAP + 6 },
  card: { gap: 8 },
  page: { borderRadius: 14, borderCurve: 'continuous' },
  cardName: { width: 96 },
});
