import type { ComponentProps, ReactNode } from 'react';
import Animated, { useAnimatedStyle, type DerivedValue } from 'react-native-reanimated';

/** How deep a breath is at a point of the sweep: nothing at both ends, 1 in the middle. */
export function breathCover(progress: number) {
  'worklet';
  return Math.sin(Math.PI * progress);
}

interface BreathProps {
  children?: ReactNode;
  progress: DerivedValue<number>;
  /** How much of the content goes in the middle of a breath, from 0 to 1. */
  strength: number;
  style?: ComponentProps<typeof Animated.View>['style'];
}

/** Content that fades a little and returns with each sweep. */
export function Breath({ children, progress, strength, style }: BreathProps) {
  const breathing = useAnimatedStyle(() => ({ opacity: 1 - strength * breathCover(progress.get()) }));
  return <Animated.View style={[style, breathing]}>{children}</Animated.View>;
}
