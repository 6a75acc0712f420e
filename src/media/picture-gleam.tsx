/*
 * Fills a picture's place with a plain tone and lets a band of light sweep across it. The layer
 * measures its own width into a shared value, from which the band works out its path on the UI
 * thread without rendering again. The band is mounted only while motion is wanted and visible, so
 * nothing runs otherwise.
 */
import { LinearGradient } from 'expo-linear-gradient';
import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, {
  cancelAnimation,
  Easing,
  useAnimatedStyle,
  useSharedValue,
  withRepeat,
  withTiming,
} from 'react-native-reanimated';

import { useReducedMotion } from '@/foundation/reduced-motion';
import { useTheme } from '@/foundation/theme/theme';
import { useMotionVisible } from '@/foundation/visibility';

const PASS = { duration: 1200, easing: Easing.bezier(0.42, 0, 0.58, 1) };

interface Props {
  /** No band sweeps across. */
  still?: boolean;
}

/** Fills the place of a picture that has yet to load. */
export function PictureGleam({ still = false }: Props) {
  const { colors } = useTheme();
  const isReduced = useReducedMotion();
  const isVisible = useMotionVisible();
  const width = useSharedValue(0);
  return (
    <View
      onLayout={({ nativeEvent }) => width.set(nativeEvent.layout.width)}
      style={[StyleSheet.absoluteFill, styles.layer, { backgroundColor: colors.hover }]}
    >
      {!still && !isReduced && isVisible && <Band width={width} />}
    </View>
  );
}

function Band({ width }: { width: { get(): number } }) {
  const { isDark } = useTheme();
  const pass = useSharedValue(0);
  useEffect(() => {
    // Repeats without end and without turning back: each pass jumps from 1 to 0.
    pass.set(withRepeat(withTiming(1, PASS), -1));
    return () => cancelAnimation(pass);
  }, [pass]);
  // The band is half as wide as the layer. In a layer of 200 it is 100 wide and travels from -120
  // to 320, out of sight at both ends, so the jump back isn't seen. Until the width is known it
  // would stand still at the left edge, hence the opacity of 0.
  const sweep = useAnimatedStyle(() => ({
    opacity: width.get() > 0 ? 1 : 0,
    transform: [{ translateX: (-1.2 + 4.4 * pass.get()) * (width.get() / 2) }],
  }));
  const light = `rgba(255, 255, 255, ${isDark ? 0.14 : 0.5})`;
  return (
    <Animated.View style={[styles.band, sweep]}>
      <LinearGradient
        colors={[CLEAR, light, CLEAR]}
        start={{ x: 0, y: 0.5 }}
        end={{ x: 1, y: 0.5 }}
        style={StyleSheet.absoluteFill}
      />
    </Animated.View>
  );
}

/**
 * White without opacity rather than plain transparent, so that the edges fade in strength alone
 * and don't pass through grey.
 */
const CLEAR = 'rgba(255, 255, 255, 0)';

const styles = StyleSheet.create({
  layer: { overflow: 'hidden', pointerEvents: 'none' },
  band: { position: 'absolute', left: 0, top: 0, bottom: 0, width: '50%' },
});
