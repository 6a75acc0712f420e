/*
 * Draws a row of dots, one per page, and stretches the one whose page is shown. The scroll offset
 * is a shared value that each dot reads in its own animated style, so the row follows a scroll
 * without a React render.
 */
import { StyleSheet, View } from 'react-native';
import Animated, { useAnimatedStyle, type SharedValue } from 'react-native-reanimated';

import { lerp } from '@/foundation/lerp';
import { useColors } from '@/foundation/theme/theme';

interface Props {
  count: number;
  /** How far the pages have scrolled. */
  offset: SharedValue<number>;
  pageWidth: number;
  /** The first page that nobody has seen yet. */
  newFrom: number;
  /** On a page, or over pictures. */
  tone: 'ink' | 'light';
}

export const PAGE_DOTS_HEIGHT = 6;
const DOT = 6;
const CURRENT = 16;
const FAINT = { ink: 0.3, light: 0.55 };

export function PageDots({ count, offset, pageWidth, newFrom, tone }: Props) {
  const { foreground } = useColors();
  // Must stay below the hook, which has to run on each render whatever the count is.
  if (count < 2) return null;
  const look = tone === 'ink' ? { backgroundColor: foreground } : styles.light;
  return (
    <View aria-hidden style={styles.row}>
      {Array.from({ length: count }, (_, index) => (
        <Dot
          key={index}
          {...{ index, offset, pageWidth, look }}
          // One that is new shines.
          base={index >= newFrom ? 1 : FAINT[tone]}
        />
      ))}
    </View>
  );
}

interface DotProps extends Pick<Props, 'offset' | 'pageWidth'> {
  index: number;
  /** The opacity away from the page that is shown. */
  base: number;
  look: object;
}

function Dot({ index, offset, pageWidth, base, look }: DotProps) {
  const stretching = useAnimatedStyle(() => {
    const at = pageWidth > 0 ? offset.get() / pageWidth : 0;
    // Falls from 1 on the dot's own page to 0 one page away. At offset 150 with pages 300 wide,
    // `at` is 0.5, so dots 0 and 1 are both 11 wide and the row keeps its total width.
    const here = Math.max(0, 1 - Math.abs(at - index));
    return { width: lerp(DOT, CURRENT, here), opacity: lerp(base, 1, here) };
  });
  return <Animated.View style={[styles.dot, look, stretching]} />;
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', justifyContent: 'center', height: PAGE_DOTS_HEIGHT, gap: 6 },
  dot: { height: PAGE_DOTS_HEIGHT, borderRadius: PAGE_DOTS_HEIGHT / 2 },
  light: { backgroundColor: '#ffffff', boxShadow: '0 0 3px rgba(0, 0, 0, 0.35)' },
});
