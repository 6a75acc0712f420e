import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue } from 'react-native-reanimated';

import { useKeyboardMoves } from '@/platform/keyboard';

/** Ends at the keyboard's upper edge, from the moment at which that begins to move. */
export function KeyboardRoom({ children }: { children: ReactNode }) {
  const height = useSharedValue(0);
  useKeyboardMoves(
    {
      onStart(step) {
        'worklet';
        height.set(step.height);
      },
    },
    [height],
  );
  const room = useAnimatedStyle(() => ({ marginBottom: height.get() }));
  return <Animated.View style={[styles.fill, room]}>{children}</Animated.View>;
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
