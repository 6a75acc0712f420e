import { useEffect, type ReactNode } from 'react';
import { StyleSheet, type StyleProp, type ViewStyle } from 'react-native';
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
  // In a browser an animated view would not heed "box-none" in its style, and keep presses from what lies under it.
  const pointerEvents = StyleSheet.flatten(style)?.pointerEvents;
  return (
    <Animated.View pointerEvents={pointerEvents} style={[style, fading]}>
      {children}
    </Animated.View>
  );
}
