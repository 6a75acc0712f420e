/*
 * Animates its children on mount through two shared values that both run from 0 to 1, one by a
 * spring, one by timing.
 */
import { useEffect, type ReactNode } from 'react';
import Animated, { useAnimatedStyle, useSharedValue, withSpring, withTiming } from 'react-native-reanimated';

import { duration, ease, spring } from '@/foundation/motion';

const SCALE_FROM = 0.86;

/** Brings the mark in: it fades in while it settles into its full size. */
export function MarkEntrance({ children }: { children: ReactNode }) {
  const settle = useSharedValue(0);
  const fade = useSharedValue(0);
  useEffect(() => {
    settle.set(withSpring(1, spring.settle));
    fade.set(withTiming(1, { duration: duration.slow, easing: ease }));
  }, [settle, fade]);
  // At a `settle` of 0 the scale is 0.86, at 0.5 it is 0.93, and at 1 exactly full size.
  const style = useAnimatedStyle(() => ({
    opacity: fade.get(),
    transform: [{ scale: SCALE_FROM + (1 - SCALE_FROM) * settle.get() }],
  }));
  return <Animated.View style={style}>{children}</Animated.View>;
}
