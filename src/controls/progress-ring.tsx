import { useEffect } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import Animated, { useAnimatedProps, useSharedValue, withTiming } from 'react-native-reanimated';
import Svg, { Circle } from 'react-native-svg';

import { duration, ease } from '@/foundation/motion';

const Arc = Animated.createAnimatedComponent(Circle);

/** A little of the ring always shows. */
const LEAST = 0.04;

interface ProgressRingProps {
  /** From 0 to 1, or null when it can't be told how much there is to do. */
  progress: number | null;
  color: string;
  /** The colour of the part that is left. */
  track: string;
  size?: number;
  stroke?: number;
}

export function ProgressRing({ progress, color, track, size = 22, stroke = 2.5 }: ProgressRingProps) {
  const shown = useSharedValue(progress ?? 0);
  useEffect(() => {
    if (progress !== null) shown.set(withTiming(progress, { duration: duration.fast, easing: ease }));
  }, [progress, shown]);

  const radius = (size - stroke) / 2;
  const length = 2 * Math.PI * radius;
  const growing = useAnimatedProps(() => ({ strokeDashoffset: length * (1 - Math.max(LEAST, shown.get())) }));

  const box = { width: size, height: size };
  if (progress === null) {
    return (
      <View style={[styles.spinner, box]}>
        <ActivityIndicator aria-hidden size="small" color={color} />
      </View>
    );
  }
  const circle = { cx: size / 2, cy: size / 2, r: radius, strokeWidth: stroke, fill: 'none' };
  return (
    <Svg {...box} style={styles.ring}>
      <Circle {...circle} stroke={track} />
      <Arc {...circle} stroke={color} strokeLinecap="round" strokeDasharray={length} animatedProps={growing} />
    </Svg>
  );
}

const styles = StyleSheet.create({
  spinner: { alignItems: 'center', justifyContent: 'center' },
  // A circle's line begins at the right; progress begins at the top.
  ring: { transform: [{ rotate: '-90deg' }] },
});
