import { StyleSheet, View } from 'react-native';
import Animated from 'react-native-reanimated';

import { Fading } from '@/controls/fading';
import { HEADING, ROW } from '@/controls/list-metrics';
import { usePulse } from '@/controls/use-pulse';
import { duration } from '@/foundation/motion';
import { useReducedMotion } from '@/foundation/reduced-motion';
import { useTheme } from '@/foundation/theme/theme';

import { useListTop } from '../list-top';

const TITLE_WIDTHS = [72, 54, 84, 61, 68, 47, 79, 58, 66, 51, 75, 56];
const DIMMEST = 0.5;
const FADE = { duration: duration.base };

/** Stands for a thread list that is loading. */
export function ThreadSkeleton() {
  const top = useListTop();
  const pulse = usePulse(!useReducedMotion(), DIMMEST);
  return (
    <Fading to={1} timing={FADE} style={[styles.outline, { paddingTop: top }]}>
      <View accessible role="progressbar" aria-label="Loading threads">
        <Animated.View style={pulse}>
          <View style={styles.heading}>
            <Bar width={30} height={12} />
          </View>
          {TITLE_WIDTHS.map((width) => (
            <View key={width} style={styles.row}>
              <Bar width={width} height={13} />
            </View>
          ))}
        </Animated.View>
      </View>
    </Fading>
  );
}

/** The width is in percent. */
function Bar({ width, height }: { width: number; height: number }) {
  const { colors, isDark } = useTheme();
  const backgroundColor = isDark ? colors.secondary : colors.secondaryPressed;
  return <View style={{ width: `${width}%`, height, borderRadius: height / 2, backgroundColor }} />;
}

const styles = StyleSheet.create({
  outline: { flex: 1, overflow: 'hidden' },
  heading: {
    height: HEADING.line,
    marginTop: HEADING.top,
    marginBottom: HEADING.bottom,
    marginHorizontal: ROW.gutter,
    justifyContent: 'center',
  },
  row: {
    height: ROW.titleLine,
    marginVertical: ROW.sidebarPadding,
    marginHorizontal: ROW.gutter,
    justifyContent: 'center',
  },
});
