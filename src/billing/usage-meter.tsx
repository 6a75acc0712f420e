import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import Animated, { useAnimatedStyle, useDerivedValue, withTiming } from 'react-native-reanimated';

import { clamp } from '@/foundation/clamp';
import { duration, ease } from '@/foundation/motion';
import { useTheme } from '@/foundation/theme/theme';

interface Props {
  /** From 0 to 100. */
  usedPct: number;
  height?: number;
  style?: StyleProp<ViewStyle>;
}

const TRACKS = { light: 'rgba(0, 0, 0, 0.08)', dark: 'rgba(255, 255, 255, 0.14)' };

/** How much of an allowance is used. */
export function UsageMeter({ usedPct, height = 3, style }: Props) {
  const { colors, scheme } = useTheme();
  const used = clamp(usedPct, 0, 100);
  const shown = useDerivedValue(() => withTiming(used, { duration: duration.base, easing: ease }));
  const filling = useAnimatedStyle(() => ({ width: `${shown.get()}%` }));
  const shape = { height, borderRadius: height / 2 };
  return (
    <View
      accessible
      role="progressbar"
      aria-valuemin={0}
      aria-valuemax={100}
      aria-valuenow={Math.round(used)}
      style={[styles.track, shape, { backgroundColor: TRACKS[scheme] }, style]}
    >
      <Animated.View style={[shape, { backgroundColor: colors.foregroundSoft }, filling]} />
    </View>
  );
}

const styles = StyleSheet.create({ track: { alignSelf: 'stretch', overflow: 'hidden' } });
