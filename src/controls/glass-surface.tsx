import type { ComponentProps, ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated from 'react-native-reanimated';

import { glassTintOf, SolidGroundContext, useTheme } from '@/foundation/theme/theme';
import { GlassView, HAS_GLASS } from '@/platform/glass';

interface GlassSurfaceProps {
  children?: ReactNode;
  /** Of every corner that `corners` does not name. */
  radius: number;
  corners?: { topLeft?: number; topRight?: number; bottomLeft?: number; bottomRight?: number };
  tint?: string;
  /** The colour where the system has no glass. */
  fallback?: string;
  /** A hairline around the flat surface. */
  rim?: boolean;
  interactive?: boolean;
  /** May carry animated values. */
  style?: ComponentProps<typeof Animated.View>['style'];
}

/** A rounded background of the system's glass, or a flat one in its place. */
export function GlassSurface({
  children,
  radius,
  corners,
  tint,
  fallback,
  rim = true,
  interactive = false,
  style,
}: GlassSurfaceProps) {
  const theme = useTheme();
  const shape = {
    borderTopLeftRadius: corners?.topLeft ?? radius,
    borderTopRightRadius: corners?.topRight ?? radius,
    borderBottomLeftRadius: corners?.bottomLeft ?? radius,
    borderBottomRightRadius: corners?.bottomRight ?? radius,
  };

  return (
    <Animated.View style={[shape, style]}>
      {HAS_GLASS ? (
        <GlassView
          glassEffectStyle="regular"
          isInteractive={interactive}
          tintColor={tint ?? glassTintOf(theme)}
          colorScheme={theme.scheme}
          style={[StyleSheet.absoluteFill, shape, !interactive && styles.untouchable]}
        />
      ) : (
        <View
          style={[
            StyleSheet.absoluteFill,
            styles.untouchable,
            shape,
            { backgroundColor: fallback ?? theme.colors.glassFill },
            rim && { borderWidth: StyleSheet.hairlineWidth, borderColor: theme.colors.glassRim },
          ]}
        />
      )}
      <SolidGroundContext value={!HAS_GLASS}>{children}</SolidGroundContext>
    </Animated.View>
  );
}

const styles = StyleSheet.create({ untouchable: { pointerEvents: 'none' } });
