import { useEffect, type ReactNode } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withDelay, withSpring, withTiming } from 'react-native-reanimated';

const SPRING = { mass: 1, stiffness: 320, damping: 30 };
const FADE_DELAY_MS = 40;
const FADE = { duration: 200 };

export interface Start {
  /** Points to the right of its place, and below it. */
  x?: number;
  y?: number;
  scale?: number;
  /** Unseen at first. */
  faded?: boolean;
}

interface Props {
  from: Start;
  /** Is simply there. */
  still?: boolean;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/** Moves its content into place once, from the moment it is first drawn. */
export function Arriving({ from: { x = 0, y = 0, scale = 1, faded = false }, still = false, style, children }: Props) {
  const away = useSharedValue(still ? 0 : 1);
  const opacity = useSharedValue(still || !faded ? 1 : 0);
  useEffect(() => {
    if (still) return;
    away.set(withSpring(0, SPRING));
    opacity.set(withDelay(FADE_DELAY_MS, withTiming(1, FADE)));
  }, [away, opacity, still]);
  const arriving = useAnimatedStyle(() => ({
    opacity: opacity.get(),
    transform: [
      { translateX: x * away.get() },
      { translateY: y * away.get() },
      { scale: 1 + (scale - 1) * away.get() },
    ],
  }));
  return (
    <Animated.View pointerEvents="box-none" style={[style, arriving]}>
      {children}
    </Animated.View>
  );
}
