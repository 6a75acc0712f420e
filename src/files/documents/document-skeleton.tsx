import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated from 'react-native-reanimated';

import { usePulse } from '@/controls/use-pulse';
import { useTheme } from '@/foundation/theme/theme';
import { useMotionVisible } from '@/foundation/visibility';

import { PAGE_PADDING } from '../page-measures';
import { TOOLBAR_HEIGHT } from '../page-style';

/** A page that loads quickly shows none. */
const PATIENCE_MS = 350;
const TITLE = 0.62;
const ABOVE = [1, 0.94, 0.97, 0.58];
const BELOW = [0.44, 1, 0.9, 0.72];

/** The outline of a page while the editor loads. */
export function DocumentSkeleton({ loading }: { loading: boolean }) {
  const { colors, isDark } = useTheme();
  const isSeen = useMotionVisible();
  const [isDue, setDue] = useState(false);
  useEffect(() => {
    if (!loading) return;
    const timer = setTimeout(() => setDue(true), PATIENCE_MS);
    return () => clearTimeout(timer);
  }, [loading]);
  const pulse = usePulse(isDue && loading && isSeen, 0.5);
  if (!isDue) return null;

  const ink = { backgroundColor: isDark ? colors.sheetCard : colors.secondaryPressed };
  const bar = (share: number, index: number) => <View key={index} style={[styles.bar, ink, { width: `${100 * share}%` }]} />;
  return (
    <Animated.View role="progressbar" aria-label="Loading document" style={[styles.page, pulse]}>
      <View style={[styles.bar, styles.title, ink, { width: `${100 * TITLE}%` }]} />
      {ABOVE.map(bar)}
      <View style={styles.blank} />
      {BELOW.map(bar)}
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  page: {
    ...StyleSheet.absoluteFill,
    gap: 12,
    paddingTop: TOOLBAR_HEIGHT + PAGE_PADDING.top + 6,
    paddingHorizontal: PAGE_PADDING.side,
    pointerEvents: 'none',
  },
  bar: { height: 12, borderRadius: 6 },
  title: { height: 22, marginBottom: 10 },
  blank: { height: 14 },
});
