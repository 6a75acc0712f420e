/*
 * Shifts its children by a full window height when away is set. They stop being reachable at once,
 * while the slide is still running.
 */
import type { ReactNode } from 'react';
import { StyleSheet, useWindowDimensions } from 'react-native';
import Animated, { useAnimatedStyle, useDerivedValue, withSpring } from 'react-native-reanimated';

import { spring } from '@/foundation/motion';
import { ReachableView } from '@/platform/reachable-view';

/** Slides the dock down out of sight. */
export function DockAway({ away, children }: { away: boolean; children: ReactNode }) {
  const { height } = useWindowDimensions();
  // A change of away or height springs on from the present offset, so a dock turned round midway
  // does not jump.
  const offset = useDerivedValue(() => withSpring(away ? height : 0, spring.glide));
  const slide = useAnimatedStyle(() => ({ transform: [{ translateY: offset.get() }] }));
  return (
    <Animated.View pointerEvents="box-none" style={[StyleSheet.absoluteFill, slide]}>
      <ReachableView isReachable={!away} style={StyleSheet.absoluteFill}>
        {children}
      </ReachableView>
    </Animated.View>
  );
}
