import { useLayoutEffect, type ReactNode } from 'react';
import { StyleSheet, type ColorValue } from 'react-native';
import Animated, { Easing, useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';

/** How far a page comes from the side and goes back to it, in points. */
const SHIFT = 56;
/** After so long a page that leaves is out of sight, in milliseconds. */
export const LEAVING_MS = 200;
const IN = { duration: 300, easing: Easing.bezier(0.05, 0.7, 0.1, 1) };
const OUT = { duration: LEAVING_MS, easing: Easing.bezier(0.3, 0, 0.8, 0.15) };

interface SlidingPageProps {
  /** It slides in. Otherwise it is simply there. */
  enters: boolean;
  /** It slides out, from wherever it is by then. */
  isLeaving: boolean;
  ground: ColorValue;
  children: ReactNode;
}

/** Lies over the pages below. Touches beside what can be reached in it go to them. */
export function SlidingPage({ enters, isLeaving, ground, children }: SlidingPageProps) {
  const opacity = useSharedValue(enters ? 0 : 1);
  const shift = useSharedValue(enters ? SHIFT : 0);
  useLayoutEffect(() => {
    opacity.set(withTiming(isLeaving ? 0 : 1, { duration: isLeaving ? 160 : 200 }));
    shift.set(isLeaving ? withTiming(SHIFT, OUT) : withTiming(0, IN));
  }, [isLeaving, opacity, shift]);
  const moved = useAnimatedStyle(() => ({ opacity: opacity.get(), transform: [{ translateX: shift.get() }] }));
  return <Animated.View style={[styles.page, { backgroundColor: ground }, moved]}>{children}</Animated.View>;
}

const styles = StyleSheet.create({ page: { ...StyleSheet.absoluteFill, pointerEvents: 'box-none' } });
