/*
 * Measures its content and moves the height of an outer box to match. The content is positioned
 * absolutely, so it keeps its natural height whatever the box shows. Each layout goes through
 * `follow`, which ignores it, jumps or glides, and a ref remembers the last target without causing
 * a render.
 */
import { useEffect, useRef, useState, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, {
  cancelAnimation,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
} from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import { smoothOut } from '@/foundation/motion';
import { useReducedMotion } from '@/foundation/reduced-motion';

const GLIDE_MS = 250;
/** Changes that follow each other sooner than this belong together: only the first glides. */
const BURST_MS = 24;
const SAME_HEIGHT = 0.5;

/** A box that opens from nothing and then glides to each new height of its content. */
export function GlideBox({ children }: { children?: ReactNode }) {
  const isReduced = useReducedMotion();
  const height = useSharedValue(0);
  const last = useRef({ height: 0, at: 0 });
  const [isClipping, setIsClipping] = useState(true);
  useEffect(() => () => cancelAnimation(height), [height]);

  const follow = (next: number) => {
    const now = performance.now();
    // `last` stays as it was here, so tiny steps add up: from 100, a height of 100.3 is ignored
    // and 100.6 then counts.
    if (Math.abs(next - last.current.height) < SAME_HEIGHT) return;
    // The first height is no burst, as `last` still holds 0.
    const isBurst = last.current.height > 0 && now - last.current.at < BURST_MS;
    last.current = { height: next, at: now };
    const glides = !isBurst && !isReduced;
    setIsClipping(glides);
    if (!glides) {
      height.set(next);
      return;
    }
    const stopClipping = () => setIsClipping(false);
    height.set(
      withTiming(next, { duration: GLIDE_MS, easing: smoothOut }, (finished) => {
        'worklet';
        // A glide cut short by a newer height isn't finished, and must not end the clipping that
        // the newer glide needs.
        if (finished) scheduleOnRN(stopClipping);
      }),
    );
  };

  const gliding = useAnimatedStyle(() => ({ height: height.get() }));
  return (
    <Animated.View style={[isClipping && styles.clip, gliding]}>
      <View onLayout={({ nativeEvent }) => follow(nativeEvent.layout.height)} style={styles.content}>
        {children}
      </View>
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  clip: { overflow: 'hidden' },
  content: { position: 'absolute', top: 0, left: 0, right: 0 },
});
