/*
 * Lays a gradient 56 points high over the foot of its parent, from clear to the colour of the
 * ground, and fades it in or out as `shown` changes. Touches pass through it.
 */
import { LinearGradient } from 'expo-linear-gradient';
import { useEffect } from 'react';
import { StyleSheet } from 'react-native';
import Animated, { cancelAnimation, useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';

import { withAlpha } from '@/foundation/theme/palettes';
import { useColors } from '@/foundation/theme/theme';

const HEIGHT = 56;
const FADE = { duration: 300 };

interface Props {
  shown: boolean;
  /** What the page lies on. */
  ground?: 'surface' | 'background' | 'sheet' | 'sheetCard';
}

/** Lets a page that goes on below dissolve at its foot. */
export function PageFade({ shown, ground = 'surface' }: Props) {
  const color = useColors()[ground];
  // Begins at its final value, so a page that is `shown` from the start has its fade at once.
  const opacity = useSharedValue(shown ? 1 : 0);
  useEffect(() => {
    opacity.set(withTiming(shown ? 1 : 0, FADE));
    // When `shown` flips midway, the running animation stops and the next one sets out from the
    // opacity reached so far.
    return () => cancelAnimation(opacity);
  }, [opacity, shown]);
  const style = useAnimatedStyle(() => ({ opacity: opacity.get() }));
  return (
    <Animated.View style={[styles.fade, style]}>
      <LinearGradient colors={[withAlpha(color, 0), color]} style={StyleSheet.absoluteFill} />
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  fade: { position: 'absolute', left: 0, right: 0, bottom: 0, height: HEIGHT, pointerEvents: 'none' },
});
