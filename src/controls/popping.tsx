import { useEffect, type ReactNode } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withDelay, withSpring, withTiming } from 'react-native-reanimated';

import { duration, spring } from '@/foundation/motion';

const POP_FROM = 0.5;
const FADE = { duration: duration.fast };

interface Props {
  /** Otherwise it is simply there. */
  pops: boolean;
  /** In milliseconds. */
  delay?: number;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/**
 * Lets a small thing fade in and spring to its size once. Unlike an entering motion it stays with a parent that moves
 * meanwhile: in browsers those pin a view to where it came.
 */
export function Popping({ pops, delay = 0, style, children }: Props) {
  const scale = useSharedValue(pops ? POP_FROM : 1);
  const opacity = useSharedValue(pops ? 0 : 1);
  useEffect(() => {
    if (!pops) return;
    scale.set(withDelay(delay, withSpring(1, spring.pop)));
    opacity.set(withDelay(delay, withTiming(1, FADE)));
  }, [delay, opacity, pops, scale]);
  const popping = useAnimatedStyle(() => ({ opacity: opacity.get(), transform: [{ scale: scale.get() }] }));
  return <Animated.View style={[style, popping]}>{children}</Animated.View>;
}
