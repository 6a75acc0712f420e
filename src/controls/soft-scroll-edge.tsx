import { LinearGradient } from 'expo-linear-gradient';
import { StyleSheet, View } from 'react-native';

import { type Palette, withAlpha } from '@/foundation/theme/palettes';
import { useColors } from '@/foundation/theme/theme';

import { ProgressiveBlur } from './progressive-blur';

interface SoftScrollEdgeProps {
  height: number;
  /** The colour of what the content scrolls under. */
  ground?: keyof Palette;
}

/** Lies over the top of a scrolling area, whose content fades out under it. */
export function SoftScrollEdge({ height, ground = 'sheet' }: SoftScrollEdgeProps) {
  const color = useColors()[ground];
  return (
    <View style={[styles.edge, { height }]}>
      <ProgressiveBlur edge="top" depth={height} />
      <LinearGradient
        colors={[withAlpha(color, 1), withAlpha(color, 0.85), withAlpha(color, 0)]}
        locations={[0, 0.6, 1]}
        style={StyleSheet.absoluteFill}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  edge: { position: 'absolute', top: 0, left: 0, right: 0, pointerEvents: 'none' },
});
