/*
 * Builds the glass buttons and bars of a panel, which grow and fade with one shared number. Each
 * takes `shown` and hands it both to a `ControlPane`, which sizes the glass, and to
 * `useFaceStyle`, which scales and fades in what stands on it. The two styles read the same value
 * on each update, so glass and face stay in step without any state here.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, type DerivedValue } from 'react-native-reanimated';

import { GlassPane } from '@/controls/glass-pane';
import { clamp } from '@/foundation/clamp';
import { usePress } from '@/foundation/press';
import { palettes, type Scheme } from '@/foundation/theme/palettes';

import { LayerPressable } from './layer-pressable';
import { CONTROL } from './measures';

/** The controls of a panel. Each grows out of its own middle; `shown` runs from 0 to 1 and may go a little beyond. */

interface Shown {
  shown: DerivedValue<number>;
}

/**
 * Up to this share of the growth the face stays invisible; the fade is spread over the rest. At
 * 0.725 it is half opaque.
 */
const FACE_FROM = 0.45;
const FACE_SCALE = 0.6;

/** What stands on a control's glass appears once there is some. */
export const useFaceStyle = (shown: DerivedValue<number>) =>
  useAnimatedStyle(() => {
    // Held within 0 and 1, so an overshoot moves the glass but not the face.
    const by = clamp(shown.get());
    return {
      opacity: clamp((by - FACE_FROM) / (1 - FACE_FROM)),
      transform: [{ scale: FACE_SCALE + (1 - FACE_SCALE) * by }],
    };
  });

interface PaneProps extends Shown {
  height: number;
  /** Live glass answers to touches. */
  interactive?: boolean;
  scheme: Scheme;
  tint?: string;
}

export function ControlPane({ shown, height, interactive = true, scheme, tint }: PaneProps) {
  const radius = useSharedValue(height / 2);
  // The pane shrinks towards its middle: sideways by percentages, since its parent sets the width,
  // and downwards in points. Half grown at a height of 48, it is inset by 25% on either side and
  // stands 12 from the top, 24 high.
  const grown = useAnimatedStyle(() => {
    // Cut off below only. Above 1 the insets turn negative, and the glass swells a little beyond
    // its parent.
    const by = Math.max(0, shown.get());
    const side = `${50 * (1 - by)}%` as const;
    // Of a pane without any size, its rim would still be seen.
    return { left: side, right: side, top: (height * (1 - by)) / 2, height: height * by, opacity: by > 0 ? 1 : 0 };
  });
  const fallback = tint ?? palettes[scheme].glassFill;
  return (
    <GlassPane
      radius={radius}
      style={grown}
      interactive={interactive}
      scheme={scheme}
      tint={tint}
      fallback={fallback}
    />
  );
}

interface ButtonProps extends Shown {
  label: string;
  onPress: () => void;
  scheme: Scheme;
  width?: number;
  tint?: string;
  children: ReactNode;
}

export function PanelButton({ shown, label, onPress, scheme, width = CONTROL, tint, children }: ButtonProps) {
  const face = useFaceStyle(shown);
  // The press scales a view of its own inside the face, apart from the scale that the growth sets.
  const { handlers, scaleStyle } = usePress({ scaleTo: 0.88, haptic: false });
  return (
    <LayerPressable
      {...handlers}
      role="button"
      aria-label={label}
      hitSlop={6}
      onPress={onPress}
      style={[styles.button, { width }]}
    >
      <ControlPane shown={shown} height={CONTROL} scheme={scheme} tint={tint} />
      <Animated.View style={[styles.face, face]}>
        <Animated.View style={scaleStyle}>{children}</Animated.View>
      </Animated.View>
    </LayerPressable>
  );
}

interface BarProps extends Shown {
  height: number;
  scheme: Scheme;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

export function GlassBar({ shown, height, scheme, style, children }: BarProps) {
  // Unlike a button's face, a bar's lets touches through to its children, while the glass behind
  // them does not react.
  const face = useFaceStyle(shown);
  return (
    <View style={[{ height }, style]}>
      <ControlPane shown={shown} height={height} interactive={false} scheme={scheme} />
      <Animated.View style={[styles.bar, face]}>{children}</Animated.View>
    </View>
  );
}

const styles = StyleSheet.create({
  button: { height: CONTROL, alignItems: 'center', justifyContent: 'center', borderRadius: CONTROL / 2 },
  face: { pointerEvents: 'none' },
  bar: { flex: 1, flexDirection: 'row', alignItems: 'center', paddingHorizontal: 18 },
});
