/*
 * Draws the call as a single disc whose scale and opacity spring after the mood and the
 * microphone. Both signals are read inside the animated style, so a change restarts the springs
 * without rendering the component.
 */
import { StyleSheet, View } from 'react-native';
import Animated, { useAnimatedStyle, withSpring } from 'react-native-reanimated';

import { spring } from '@/foundation/motion';

import { micLevel, orbMood } from '../signals';

/** The face of a call where there is no canvas: a disc that shrinks and swells. */
export function PlainOrb({ size }: { size: number }) {
  const look = useAnimatedStyle(() => {
    const mood = orbMood.get();
    const isAsleep = mood === 'asleep';
    // At full microphone level the disc reaches 0.82 + 0.18 = 1 and fills its box; speaking holds
    // it at 0.86, asleep at 0.55.
    const swell = mood === 'listening' ? 0.18 * micLevel.get() : mood === 'speaking' ? 0.04 : 0;
    return {
      opacity: withSpring(isAsleep ? 0.45 : 1, spring.glide),
      transform: [{ scale: withSpring((isAsleep ? 0.55 : 0.82) + swell, spring.settle) }],
    };
  });
  return (
    <View style={[styles.box, { width: size, height: size }]}>
      <Animated.View style={[styles.disc, { borderRadius: size / 2 }, look]} />
    </View>
  );
}

const styles = StyleSheet.create({
  box: { pointerEvents: 'none' },
  disc: { flex: 1, backgroundColor: '#2a78d6' },
});
