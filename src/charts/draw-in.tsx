/*
 * Reveals children by moving a clipping window over them and shifting its contents by the opposite
 * amount, so that the marks keep their place. One shared value running from 0 to 1 drives both
 * movements, or the opacity when the reveal is a fade.
 */
import { useEffect, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { cancelAnimation, useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';

import { ease } from '@/foundation/motion';
import { useReducedMotion } from '@/foundation/reduced-motion';

import { DRAW_MS } from './chart-model';
import type { PlotBox, PlotFrame } from './plot-frame';

/** Marks may reach this far out of the plot. */
const MARGIN = 8;

interface DrawInProps {
  how: PlotFrame['reveal'];
  /** Read once, at first. Otherwise the marks are simply there. */
  draw: boolean;
  plot: PlotBox;
  width: number;
  height: number;
  children: ReactNode;
}

/** Uncovers a plot's marks: a window moves over them while they stand still. */
export function DrawIn({ how, draw, plot, width, height, children }: DrawInProps) {
  const isReduced = useReducedMotion();
  // Starting at 1 leaves the effect nothing to animate, which is how reduced motion and `draw`
  // being false show the marks at once.
  const shown = useSharedValue(draw && !isReduced ? 0 : 1);
  useEffect(() => {
    if (shown.get() < 1) shown.set(withTiming(1, { duration: DRAW_MS, easing: ease }));
    return () => cancelAnimation(shown);
  }, [shown]);

  const box = {
    left: plot.left - MARGIN,
    top: plot.top - MARGIN,
    width: plot.right - plot.left + 2 * MARGIN,
    height: plot.bottom - plot.top + 2 * MARGIN,
  };
  // Where the window starts from: a full height below for `up`, a full width to the left for
  // `left`. With a height of 200 and a quarter shown, the window is 150 too low and its contents
  // 150 too high, which cancels out.
  const away = how === 'up' ? { x: 0, y: box.height } : how === 'left' ? { x: -box.width, y: 0 } : { x: 0, y: 0 };
  const moving = useAnimatedStyle(() => {
    const rest = 1 - shown.get();
    return {
      opacity: how === 'fade' ? shown.get() : 1,
      transform: [{ translateX: rest * away.x }, { translateY: rest * away.y }],
    };
  });
  const standing = useAnimatedStyle(() => {
    const rest = 1 - shown.get();
    return { transform: [{ translateX: -rest * away.x }, { translateY: -rest * away.y }] };
  });

  return (
    <Animated.View style={[styles.window, box, moving]}>
      <Animated.View style={standing}>
        <View style={{ position: 'absolute', left: -box.left, top: -box.top, width, height }}>{children}</View>
      </Animated.View>
    </Animated.View>
  );
}

const styles = StyleSheet.create({ window: { position: 'absolute', overflow: 'hidden', pointerEvents: 'none' } });
