import { useEffect, type ReactNode } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withDelay, withTiming, type WithTimingConfig } from 'react-native-reanimated';

interface FadingProps {
  children?: ReactNode;
  to: 0 | 1;
  timing: WithTimingConfig;
  /** In milliseconds. */
  delay?: number;
  /** Is simply there, or gone. */
  still?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** Fades its content in or out once, from the moment it is first drawn. */
export function Fading({ children, to, timing, delay = 0, still = false, style }: FadingProps) {
  const opacity = useSharedValue(still ? to : 1 - to);
  useEffect(() => {
    if (!still) opacity.set(withDelay(delay, withTiming(to, timing)));
  }, [delay, opacity, still, timing, to]);
  const fading = useAnimatedStyle(() => ({ opacity: opacity.get() }));
  return <Animated.View style={[style, fading]}>{children}</Animated.View>;
}
