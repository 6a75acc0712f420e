import type { ReactNode } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import Animated from 'react-native-reanimated';

import { tap } from '@/foundation/haptics';
import { usePress } from '@/foundation/press';
import { useColors } from '@/foundation/theme/theme';
import { size as sizes } from '@/foundation/theme/tokens';

import { GlassSurface } from './glass-surface';
import { ringAround } from './ring-around';

interface Props {
  /** The glyph. */
  children: ReactNode;
  onPress: () => void;
  /** Read out by assistive technology. */
  label: string;
  /** For a button that is a switch. */
  selected?: boolean;
  tint?: string;
  /** The colour where the system has no glass. */
  fallback?: string;
  /** The diameter. */
  size?: number;
  haptic?: boolean;
}

/** A round button of glass, for bars that lie over what they belong to. */
export function GlassCircleButton({
  children,
  onPress,
  label,
  selected,
  tint,
  fallback,
  size = sizes.barButton,
  haptic = true,
}: Props) {
  const { glassPress } = useColors();
  const { handlers, scaleStyle, washStyle } = usePress({ scaleTo: 0.9, haptic: false });
  return (
    <Animated.View style={scaleStyle}>
      <Pressable
        {...handlers}
        role={selected === undefined ? 'button' : 'switch'}
        aria-label={label}
        aria-checked={selected}
        hitSlop={6}
        style={ringAround(size / 2)}
        onPress={() => {
          if (haptic) tap();
          onPress();
        }}
      >
        <GlassSurface
          interactive
          radius={size / 2}
          tint={tint}
          fallback={fallback}
          style={[styles.circle, { width: size, height: size }]}
        >
          <View>{children}</View>
          <Animated.View style={[styles.wash, { backgroundColor: glassPress }, washStyle]} />
        </GlassSurface>
      </Pressable>
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  circle: { alignItems: 'center', justifyContent: 'center', overflow: 'hidden' },
  wash: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
});
