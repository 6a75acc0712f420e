import { useEffect } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';

import { clamp } from '@/foundation/clamp';
import { duration, ease } from '@/foundation/motion';
import { withAlpha } from '@/foundation/theme/palettes';
import { useTheme } from '@/foundation/theme/theme';
import { saidAs } from '@/platform/said-as';

interface PlanMeterProps {
  /** From 0 to 1. */
  share: number;
  label: string;
  /** Stands on the accent's colour. */
  inverted?: boolean;
  /** Where the fill starts from. */
  from?: number;
  style?: StyleProp<ViewStyle>;
}

/** A sliver remains to be seen. */
const LEAST = 0.04;

export function PlanMeter({ share, label, inverted = false, from, style }: PlanMeterProps) {
  const { colors, isDark } = useTheme();
  const shown = clamp(share, LEAST, 1);
  const filled = useSharedValue(from ?? shown);
  useEffect(() => {
    filled.set(withTiming(shown, { duration: duration.slow, easing: ease }));
  }, [filled, shown]);
  const filling = useAnimatedStyle(() => ({ width: `${filled.get() * 100}%` }));
  const track = inverted ? withAlpha(colors.primaryForeground, 0.22) : withAlpha(colors.foreground, isDark ? 0.14 : 0.08);
  return (
    <View {...saidAs(label)} style={[styles.bar, styles.track, { backgroundColor: track }, style]}>
      <Animated.View
        style={[styles.bar, { backgroundColor: inverted ? colors.primaryForeground : colors.foregroundSoft }, filling]}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  bar: { height: 5, borderRadius: 2.5 },
  track: { alignSelf: 'stretch', overflow: 'hidden' },
});
