import { useEffect, useRef, useState, type ReactNode } from 'react';
import { StyleSheet, View, type LayoutChangeEvent } from 'react-native';
import Animated, { cancelAnimation, useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';

import { smoothOut } from '@/foundation/motion';

const UNFOLD = { duration: 250, easing: smoothOut };
/** Content that grows in every frame is followed at once. */
const QUICK_MS = 24;
/** In points: room for the ring around a card that has the focus. */
const RING = 3;

interface Props {
  /** Read once: the box grows from nothing to its content, and goes on following it. */
  unfold: boolean;
  /** Laid over the box. */
  overlay?: ReactNode;
  children: ReactNode;
}

/** Holds a card, which unfolds when it arrives in a growing reply. */
export function UnfoldBox({ unfold, overlay, children }: Props) {
  const [unfolds] = useState(unfold);
  if (unfolds) return <Unfolding overlay={overlay}>{children}</Unfolding>;
  return (
    <View>
      {children}
      {overlay && <View style={styles.overlay}>{overlay}</View>}
    </View>
  );
}

function Unfolding({ overlay, children }: Omit<Props, 'unfold'>) {
  const height = useSharedValue(0);
  const last = useRef({ height: 0, at: -Infinity });
  const [measured, setMeasured] = useState(0);
  useEffect(() => () => cancelAnimation(height), [height]);

  const follow = ({ nativeEvent }: LayoutChangeEvent) => {
    const next = nativeEvent.layout.height;
    const before = last.current;
    if (Math.abs(next - before.height) < 0.5) return;
    const now = performance.now();
    const isQuick = before.height > 0 && now - before.at < QUICK_MS;
    last.current = { height: next, at: now };
    height.set(isQuick ? next : withTiming(next, UNFOLD));
    setMeasured(next);
  };

  const box = useAnimatedStyle(() => ({ height: height.get() }));
  return (
    <Animated.View style={box}>
      <View style={styles.clip}>
        <View onLayout={follow} style={styles.content}>
          {children}
        </View>
      </View>
      {overlay && measured > 0 && <View style={[styles.top, { height: measured }]}>{overlay}</View>}
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  overlay: { ...StyleSheet.absoluteFill, pointerEvents: 'box-none' },
  clip: { position: 'absolute', top: -RING, right: -RING, bottom: -RING, left: -RING, overflow: 'hidden' },
  content: { position: 'absolute', top: RING, left: RING, right: RING },
  top: { position: 'absolute', top: 0, left: 0, right: 0, pointerEvents: 'box-none' },
});
