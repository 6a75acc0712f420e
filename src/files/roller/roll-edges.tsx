/*
 * Lays a blurred band that fades into the ground colour over the top and the foot of a window, so
 * that rows passing beneath seem to dissolve. One shared value, 0 in place and 1 gone, moves both
 * bands in opposite directions by their own height. An effect sets it from `leaving` and the
 * reduced motion setting.
 */
import { LinearGradient } from 'expo-linear-gradient';
import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { cancelAnimation, useAnimatedStyle, useSharedValue, withDelay, withTiming } from 'react-native-reanimated';

import { smoothOut } from '@/foundation/motion';
import { useReducedMotion } from '@/foundation/reduced-motion';
import { withAlpha } from '@/foundation/theme/palettes';
import { useTheme } from '@/foundation/theme/theme';
import { EdgeBlur } from '@/platform/edge-blur';

import { WINDOW_IN_DELAY_MS, WINDOW_IN_MS } from '../peeks/timings';

const EDGE = 44;
const SLIDE = { duration: WINDOW_IN_MS, easing: smoothOut };

/** What lies behind a rolling window. */
export type RollGround = 'background' | 'surface';

interface Props {
  ground: RollGround;
  /** The edges slide out of the window. */
  leaving?: boolean;
}

/** Lets rows dissolve at the top and the foot of the window that they roll through. */
export function RollEdges({ ground, leaving = false }: Props) {
  const { colors, isDark } = useTheme();
  const color = colors[ground];
  const isReduced = useReducedMotion();
  const out = useSharedValue(0);

  useEffect(() => {
    // Delay, duration and easing are the same as those with which RollerStage raises the peek, so
    // the edges part as the peek comes in. Reduced motion skips straight to the end.
    if (leaving) out.set(isReduced ? 1 : withDelay(WINDOW_IN_DELAY_MS, withTiming(1, SLIDE)));
    else out.set(0);
    return () => cancelAnimation(out);
  }, [isReduced, leaving, out]);

  // At 1 the top band stands at -44 and the foot band at +44, just beyond the layer. The window
  // around it has to clip them.
  const top = useAnimatedStyle(() => ({ transform: [{ translateY: -EDGE * out.get() }] }));
  const foot = useAnimatedStyle(() => ({ transform: [{ translateY: EDGE * out.get() }] }));
  // The same colour at zero alpha, so the gradient changes in opacity alone and not in hue.
  const clear = withAlpha(color, 0);
  return (
    <View style={styles.layer}>
      <Animated.View style={[styles.edge, styles.top, top]}>
        <EdgeBlur side="top" height={EDGE} tint={isDark ? 'dark' : 'light'} />
        <LinearGradient colors={[color, clear]} locations={[0.05, 1]} style={StyleSheet.absoluteFill} />
      </Animated.View>
      <Animated.View style={[styles.edge, styles.foot, foot]}>
        <EdgeBlur side="bottom" height={EDGE} tint={isDark ? 'dark' : 'light'} />
        <LinearGradient colors={[clear, color]} locations={[0, 0.95]} style={StyleSheet.absoluteFill} />
      </Animated.View>
    </View>
  );
}

const styles = StyleSheet.create({
  layer: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
  edge: { position: 'absolute', left: 0, right: 0, height: EDGE },
  top: { top: 0 },
  foot: { bottom: 0 },
});
