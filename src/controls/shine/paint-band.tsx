import { LinearGradient } from 'expo-linear-gradient';
import { StyleSheet } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, type DerivedValue } from 'react-native-reanimated';

import { withAlpha } from '@/foundation/theme/palettes';
import { useColors } from '@/foundation/theme/theme';

import { groundColor, type Ground } from './ground';
import { useShineProgress } from './shine-progress';

/** How much of the content the middle of a band hides. */
export const DIM = 0.55;
/** The share of the band over which each of its edges fades out. */
const SOFT_EDGE = 0.375;

/** The band's left edge before a sweep and its way across, in widths of the covered box. */
const BAND_FROM = -1.1;
const BAND_TRAVEL = 2;

const bandStyles = StyleSheet.create({
  clip: { ...StyleSheet.absoluteFill, overflow: 'hidden' },
  band: { position: 'absolute', top: 0, bottom: 0, left: 0, width: '120%' },
});

/** Where a band stands in a box of the given width. Without a width it isn't there. */
const useBandStyle = (progress: DerivedValue<number>, width: DerivedValue<number>) =>
  useAnimatedStyle(() => ({
    opacity: width.get() > 0 ? 1 : 0,
    transform: [{ translateX: (BAND_FROM + BAND_TRAVEL * progress.get()) * width.get() }],
  }));

interface PaintBandProps {
  ground: Ground;
  /** How much the middle of the band hides, from 0 to 1. */
  strength: number;
  /** How much of the band is there, for callers that fade it. */
  shown?: DerivedValue<number>;
}

/** A band in the colour of the ground that slides over its parent's box and veils what it passes. */
export function PaintBand({ ground, strength, shown }: PaintBandProps) {
  const color = groundColor(useColors(), ground);
  const width = useSharedValue(0);
  const moving = useBandStyle(useShineProgress(), width);
  const fading = useAnimatedStyle(() => ({ opacity: shown ? shown.get() : 1 }));
  const [clear, veil] = [withAlpha(color, 0), withAlpha(color, strength)] as const;

  return (
    <Animated.View
      pointerEvents="none"
      onLayout={({ nativeEvent }) => width.set(nativeEvent.layout.width)}
      style={[bandStyles.clip, fading]}
    >
      <Animated.View style={[bandStyles.band, moving]}>
        <LinearGradient
          colors={[clear, veil, veil, clear]}
          locations={[0, SOFT_EDGE, 1 - SOFT_EDGE, 1]}
          start={{ x: 0, y: 0.5 }}
          end={{ x: 1, y: 0.5 }}
          style={StyleSheet.absoluteFill}
        />
      </Animated.View>
    </Animated.View>
  );
}
