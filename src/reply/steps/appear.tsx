/*
 * Fades and scales its content in with two shared values, which an effect starts after mounting
 * and an animated style reads. With reduced motion, both values start at their end and nothing
 * runs.
 */
import { useEffect, useState, type ReactNode } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';

import { easeOut, smoothOut } from '@/foundation/motion';
import { isReducedMotion } from '@/foundation/reduced-motion';

interface AppearProps {
  children?: ReactNode;
  fadeMs: number;
  growMs?: number;
  /** The scale from which it grows. */
  from?: number;
  style?: StyleProp<ViewStyle>;
}

/** Fades its content in once, when it is first drawn. */
export function Appear({ children, fadeMs, growMs = fadeMs, from = 1, style }: AppearProps) {
  // Read once at mounting, so a later change of the setting does not disturb content already
  // there.
  const [isStill] = useState(isReducedMotion);
  const opacity = useSharedValue(isStill ? 1 : 0);
  const scale = useSharedValue(isStill ? 1 : from);
  useEffect(() => {
    if (isStill) return;
    opacity.set(withTiming(1, { duration: fadeMs, easing: easeOut }));
    scale.set(withTiming(1, { duration: growMs, easing: smoothOut }));
  }, [fadeMs, growMs, isStill, opacity, scale]);
  const appearing = useAnimatedStyle(() => ({ opacity: opacity.get(), transform: [{ scale: scale.get() }] }));
  // The animated style comes last, so its opacity and transform win over those passed in.
  return <Animated.View style={[style, appearing]}>{children}</Animated.View>;
}
