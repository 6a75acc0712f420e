import type { ComponentProps, ReactNode } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import Animated from 'react-native-reanimated';

import { useColors } from '@/foundation/theme/theme';
import { HAS_GLASS } from '@/platform/glass';

import { GlassSurface } from './glass-surface';

interface Props {
  height: number;
  /** Stands out in the accent's colour. */
  lit: boolean;
  /** The colour where the system has no glass. */
  fill: string;
  /** The press wash's style. */
  wash: ComponentProps<typeof Animated.View>['style'];
  /** Of the glass while it is not lit. */
  tint?: string;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** The capsule of a control that stands on glass of its own. */
export function GlassControl({ height, lit, fill, wash, tint, style, children }: Props) {
  const { primaryGlass, glassPress } = useColors();
  const capsule = { height, borderRadius: height / 2 };
  if (!HAS_GLASS) return <View style={[capsule, { backgroundColor: fill }, style]}>{children}</View>;
  return (
    <GlassSurface interactive rim={false} radius={height / 2} tint={lit ? primaryGlass : tint} style={[capsule, style]}>
      <Animated.View style={[styles.wash, { borderRadius: height / 2, backgroundColor: glassPress }, wash]} />
      {children}
    </GlassSurface>
  );
}

const styles = StyleSheet.create({ wash: { ...StyleSheet.absoluteFill, pointerEvents: 'none' } });
