import type { ComponentProps } from 'react';
import { StyleSheet } from 'react-native';
import Animated, { useAnimatedStyle, type DerivedValue } from 'react-native-reanimated';

import type { Scheme } from '@/foundation/theme/palettes';
import { useTheme } from '@/foundation/theme/theme';
import { GlassView, HAS_GLASS } from '@/platform/glass';

const AnimatedGlass = Animated.createAnimatedComponent(GlassView);

interface GlassPaneProps {
  radius: DerivedValue<number>;
  /** Of the two bottom corners, when they differ. */
  footRadius?: DerivedValue<number>;
  style?: ComponentProps<typeof Animated.View>['style'];
  tint?: string;
  interactive?: boolean;
  /** The theme's own, if not given. */
  scheme?: Scheme;
  /** The colour where the system has no glass. */
  fallback?: string;
}

/**
 * A bare layer of glass behind what its caller draws, for panels whose corners move. The corners follow their values on
 * the UI thread, without a new draw.
 */
export function GlassPane({ radius, footRadius, style, tint, interactive = false, scheme, fallback }: GlassPaneProps) {
  const theme = useTheme();
  const cornerStyle = useAnimatedStyle(() => {
    // A spring may carry a radius below 0.
    const corner = Math.max(0, radius.get());
    const foot = footRadius ? Math.max(0, footRadius.get()) : corner;
    return {
      borderTopLeftRadius: corner,
      borderTopRightRadius: corner,
      borderBottomLeftRadius: foot,
      borderBottomRightRadius: foot,
    };
  });

  if (HAS_GLASS) {
    return (
      <AnimatedGlass
        glassEffectStyle="regular"
        isInteractive={interactive}
        tintColor={tint}
        colorScheme={scheme ?? theme.scheme}
        style={[styles.pane, !interactive && styles.untouchable, style, cornerStyle]}
      />
    );
  }
  return (
    <Animated.View
      style={[
        styles.pane,
        styles.untouchable,
        styles.rim,
        { borderColor: theme.colors.glassRim, backgroundColor: fallback ?? theme.colors.glassFill },
        style,
        cornerStyle,
      ]}
    />
  );
}

const styles = StyleSheet.create({
  pane: { position: 'absolute', borderCurve: 'continuous' },
  untouchable: { pointerEvents: 'none' },
  rim: { borderWidth: StyleSheet.hairlineWidth },
});
