import { StyleSheet, View } from 'react-native';
import Animated, { useAnimatedStyle, useDerivedValue, withSpring } from 'react-native-reanimated';

import { spring } from '@/foundation/motion';

import { micLevel, orbMood } from '../signals';

/** The face of a call where there is no canvas: a disc that shrinks and swells. */
export function PlainOrb({ size }: { size: number }) {
  // The microphone never rests. Only a level that is shown may set the disc in motion.
  const scale = useDerivedValue(() => {
    const mood = orbMood.get();
    const swell = mood === 'listening' ? 0.18 * micLevel.get() : mood === 'speaking' ? 0.04 : 0;
    return (mood === 'asleep' ? 0.55 : 0.82) + swell;
  });
  const opacity = useDerivedValue(() => (orbMood.get() === 'asleep' ? 0.45 : 1));
  const look = useAnimatedStyle(() => ({
    opacity: withSpring(opacity.get(), spring.glide),
    transform: [{ scale: withSpring(scale.get(), spring.settle) }],
  }));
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
