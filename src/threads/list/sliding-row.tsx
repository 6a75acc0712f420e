import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import Animated, { useAnimatedStyle, withSpring } from 'react-native-reanimated';

import { ReachableView } from '@/platform/reachable-view';

/** How rows move when others come, go, open or close. */
const ROW_GLIDE = { duration: 420, dampingRatio: 0.88 };

interface SlidingRowProps {
  /** In points, from the top of the rows. */
  top: number;
  /** Else it changes its place at once. */
  glides: boolean;
  children: ReactNode;
}

/** A row at its place in a list. */
export function SlidingRow({ top, glides, children }: SlidingRowProps) {
  const place = useAnimatedStyle(() => ({ transform: [{ translateY: glides ? withSpring(top, ROW_GLIDE) : top }] }));
  return <Animated.View style={[styles.row, place]}>{children}</Animated.View>;
}

interface CollapsibleRowProps {
  collapsed: boolean;
  /** Of the open row. */
  height: number;
  children: ReactNode;
}

/** Closes over a row, which keeps its shape, and can't be reached as soon as it closes. */
export function CollapsibleRow({ collapsed, height, children }: CollapsibleRowProps) {
  const closing = useAnimatedStyle(() => ({ height: withSpring(collapsed ? 0 : height, ROW_GLIDE) }));
  return (
    <Animated.View style={[styles.clip, closing]}>
      <ReachableView isReachable={!collapsed}>{children}</ReachableView>
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  row: { position: 'absolute', top: 0, left: 0, right: 0 },
  clip: { overflow: 'hidden' },
});
