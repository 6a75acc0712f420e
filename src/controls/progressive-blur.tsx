import { StyleSheet, View } from 'react-native';

import { useTheme } from '@/foundation/theme/theme';
import { EdgeBlur } from '@/platform/edge-blur';

const STRENGTHS = {
  soft: [1, 1.5, 2, 2.5, 3, 3.5, 4, 5],
  strong: [3, 4, 6, 8, 10, 12, 14, 16],
};

interface ProgressiveBlurProps {
  edge: 'top' | 'bottom';
  /** How far the band reaches, in points. */
  depth: number;
  /** How much lower the last layer is than the first; 0 blurs the whole band alike. */
  ramp?: number;
  /** Between the band and the edge. */
  inset?: number;
  /** Of the band's corners at the edge. */
  radius?: number;
  strength?: keyof typeof STRENGTHS;
}

/** A band along an edge of its parent, in which what lies below is blurred more and more towards the edge. */
export function ProgressiveBlur({ edge, depth, ramp, inset = 0, radius, strength = 'soft' }: ProgressiveBlurProps) {
  const { isDark } = useTheme();
  return (
    <View style={[styles.band, { [edge]: inset, height: depth }]}>
      <EdgeBlur
        side={edge}
        height={depth}
        tint={isDark ? 'dark' : 'light'}
        intensities={STRENGTHS[strength]}
        ramp={ramp}
        radius={radius}
      />
    </View>
  );
}

const styles = StyleSheet.create({ band: { position: 'absolute', left: 0, right: 0, pointerEvents: 'none' } });
