/*
 * Draws pulsing bars in the shape of a heading and some file rows while a thread's files load.
 * Once useLateWords has something to say, a notice with those words replaces them. The heading's
 * metrics and the tile's size are shared with the real list, so that little shifts when it
 * arrives.
 */
import { StyleSheet, View, type DimensionValue } from 'react-native';
import Animated from 'react-native-reanimated';

import { HEADING, ROW } from '@/controls/list-metrics';
import { usePulse } from '@/controls/use-pulse';
import { useLateWords } from '@/foundation/backend/use-late-words';
import { useReducedMotion } from '@/foundation/reduced-motion';
import { useTheme } from '@/foundation/theme/theme';

import { FILE_TILE, FILE_TILE_RADIUS } from './file-row';
import { FilesNotice } from './files-notice';

/** Widths of names and of the lines below them. */
const ROWS: [name: DimensionValue, detail?: DimensionValue][] = [['58%', '22%'], ['71%'], ['46%', '30%'], ['64%', '18%']];

/** Stands for a list of files that is loading. */
export function FilesSkeleton() {
  const pulse = usePulse(!useReducedMotion(), 0.5);
  const late = useLateWords();
  // Has to stay below the hooks: returning before one of them would change how many run between
  // renders, which React doesn't allow.
  if (late) return <FilesNotice sentence={late} />;
  // Being accessible as a whole, the group is read out once as loading instead of bar by bar. Rows
  // are keyed by the width of their name, so those widths must differ. The 71% row has no second
  // width and gets a single bar.
  return (
    <Animated.View accessible role="progressbar" aria-label="Loading files" style={pulse}>
      <View style={styles.heading}>
        <Bar width="28%" height={11} />
      </View>
      {ROWS.map(([name, detail]) => (
        <View key={String(name)} style={styles.row}>
          <Bar width={FILE_TILE} height={FILE_TILE} radius={FILE_TILE_RADIUS} />
          <View style={styles.words}>
            <Bar width={name} height={12} />
            {detail && <Bar width={detail} height={10} />}
          </View>
        </View>
      ))}
    </Animated.View>
  );
}

function Bar({ width, height, radius = 4 }: { width: DimensionValue; height: number; radius?: number }) {
  const { colors, isDark } = useTheme();
  const backgroundColor = isDark ? colors.sheetCard : colors.secondaryPressed;
  return <View style={{ width, height, borderRadius: radius, backgroundColor }} />;
}

const styles = StyleSheet.create({
  heading: {
    height: HEADING.line,
    marginTop: HEADING.top,
    marginBottom: HEADING.bottom,
    paddingHorizontal: ROW.gutter,
    justifyContent: 'center',
  },
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 16, paddingVertical: 8 },
  words: { flex: 1, gap: 8 },
});
