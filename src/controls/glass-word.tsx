/*
 * Draws a word to press in a glass capsule, with room for something on either side of it. The
 * press hook supplies the touch handlers and two animated styles: the scale moves the outer view
 * only where the system has no glass, and the wash is handed to GlassControl. Being disabled
 * outranks being lit, in the ink as in the fill.
 */
import type { ReactNode } from 'react';
import { Pressable, StyleSheet, Text } from 'react-native';
import Animated from 'react-native-reanimated';

import { tap } from '@/foundation/haptics';
import { usePress } from '@/foundation/press';
import { withAlpha } from '@/foundation/theme/palettes';
import { useTheme } from '@/foundation/theme/theme';
import { HAS_GLASS } from '@/platform/glass';

import { GlassControl } from './glass-control';

const HEIGHT = 36;

interface Props {
  label: string;
  onPress: () => void;
  lit?: boolean;
  disabled?: boolean;
  leading?: ReactNode;
  trailing?: ReactNode;
  accessibilityLabel?: string;
  /** Stands on the page itself, where clear glass would hardly be seen. */
  onPage?: boolean;
}

/** A word to press, in a capsule of glass. */
export function GlassWord({
  label,
  onPress,
  lit = false,
  disabled = false,
  leading,
  trailing,
  accessibilityLabel = label,
  onPage = false,
}: Props) {
  // `isDark` and `pictured` matter only to the tint: with `onPage` set and both of them false, the
  // capsule gets the foreground colour at 0.09 alpha, and otherwise no tint of its own.
  const { colors, isDark, pictured } = useTheme();
  const { handlers, scaleStyle, washStyle } = usePress({ scaleTo: 0.96, haptic: false });
  // Must agree with `lit && !disabled` below: ink for a primary ground would otherwise stand on
  // the hover fill.
  const ink = disabled ? colors.foregroundMuted : lit ? colors.primaryForeground : colors.foreground;

  return (
    // Glass gives its own response to a press.
    <Animated.View style={!HAS_GLASS && scaleStyle}>
      <Pressable
        {...handlers}
        role="button"
        aria-label={accessibilityLabel}
        aria-disabled={disabled}
        disabled={disabled}
        hitSlop={{ top: 4, bottom: 4, left: 2, right: 2 }}
        style={styles.target}
        onPress={() => {
          // Comes before the caller's action, so that the cue doesn't wait for the work that a
          // press sets off.
          tap();
          onPress();
        }}
      >
        <GlassControl
          height={HEIGHT}
          lit={lit && !disabled}
          fill={lit && !disabled ? colors.primary : colors.hover}
          wash={washStyle}
          tint={onPage && !isDark && !pictured ? withAlpha(colors.foreground, 0.09) : undefined}
          style={styles.word}
        >
          {leading}
          <Text
            numberOfLines={1}
            adjustsFontSizeToFit
            maxFontSizeMultiplier={1.3}
            style={[styles.label, { color: ink }]}
          >
            {label}
          </Text>
          {trailing}
        </GlassControl>
      </Pressable>
    </Animated.View>
  );
}

/**
 * The target's radius is half the height, 18 for 36, so its outline follows the round ends of the
 * capsule.
 */
const styles = StyleSheet.create({
  // For the ring around the focused one.
  target: { borderRadius: HEIGHT / 2, outlineOffset: 2 },
  word: { flexDirection: 'row', alignItems: 'center', gap: 7, paddingHorizontal: 14 },
  label: { flexShrink: 1, fontSize: 14, fontWeight: '500' },
});
