import { StyleSheet, View, type ViewStyle } from 'react-native';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';

import type { LetterLight as phone } from './letter-light';

/**
 * A browser can't use a view as a mask, but it can do the reverse: the text is drawn a second time in white, and a
 * window with soft edges passes over it while the white text stays in its place.
 */
export const LetterLight = (({ children, whites, places, shift, onLayout }) => {
  const there = useAnimatedStyle(() => ({ transform: [{ translateX: shift.get() }] }));
  const back = useAnimatedStyle(() => ({ transform: [{ translateX: -shift.get() }] }));
  const stops = whites.map((white, index) => `${white} ${100 * (places[index] ?? 1)}%`);
  const maskImage = `linear-gradient(to right, ${stops.join(', ')})`;
  return (
    <View aria-hidden onLayout={onLayout} style={styles.box}>
      <Animated.View style={[styles.box, { maskImage } as ViewStyle, there]}>
        <Animated.View style={[styles.box, white, back]}>{children}</Animated.View>
      </Animated.View>
    </View>
  );
}) satisfies typeof phone;

const styles = StyleSheet.create({ box: { ...StyleSheet.absoluteFill, overflow: 'hidden', pointerEvents: 'none' } });

/** Colours all letters inside, whatever their own colour. */
const white = { WebkitTextFillColor: '#ffffff' } as ViewStyle;
