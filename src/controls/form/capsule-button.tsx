import type { ReactNode } from 'react';
import { ActivityIndicator, Pressable, StyleSheet, Text } from 'react-native';
import Animated, { useAnimatedStyle, useDerivedValue, withTiming } from 'react-native-reanimated';

import { duration, ease } from '@/foundation/motion';
import { usePress } from '@/foundation/press';
import { useColors } from '@/foundation/theme/theme';
import { radius, size, spacing, typography } from '@/foundation/theme/tokens';
import { keepsFieldFocus } from '@/platform/small-differences';
import { breaksLongWords } from '@/platform/styles';

import { GlassSurface } from '../glass-surface';

/** How far the label shrinks away when the button turns busy, and how much smaller the spinner starts. */
const LABEL_RECEDE = 0.06;

interface CapsuleButtonProps {
  label: string;
  onPress: () => void;
  variant?: 'primary' | 'secondary';
  /** Shows a spinner in place of the label and takes no presses. */
  loading?: boolean;
  disabled?: boolean;
  /** Stands before the label. */
  icon?: ReactNode;
  accessibilityLabel?: string;
}

/** The full-size capsule of forms. */
export function CapsuleButton({
  label,
  onPress,
  variant = 'primary',
  loading = false,
  disabled = false,
  icon,
  accessibilityLabel = label,
}: CapsuleButtonProps) {
  const colors = useColors();
  const isPrimary = variant === 'primary';
  const ink = isPrimary ? colors.primaryForeground : colors.foreground;
  const { handlers, scaleStyle, washStyle } = usePress({ washTo: isPrimary ? 0.14 : 1, haptic: false });

  const busy = useFollowing(loading);
  const dim = useFollowing(disabled);
  const labelStyle = useAnimatedStyle(() => ({
    opacity: (1 - busy.get()) * (1 - dim.get() * 0.5),
    transform: [{ scale: 1 - busy.get() * LABEL_RECEDE }],
  }));
  const spinnerStyle = useAnimatedStyle(() => ({
    opacity: busy.get(),
    transform: [{ scale: 1 - (1 - busy.get()) * LABEL_RECEDE }],
  }));

  return (
    <Animated.View style={scaleStyle}>
      <Pressable
        {...handlers}
        {...keepsFieldFocus}
        role="button"
        aria-label={accessibilityLabel}
        aria-busy={loading}
        disabled={disabled || loading}
        onPress={onPress}
      >
        <GlassSurface
          radius={radius.control}
          tint={isPrimary ? colors.primaryGlass : colors.surface}
          fallback={isPrimary ? colors.primary : colors.surface}
          rim={!isPrimary}
          style={styles.capsule}
        >
          <Animated.View
            style={[
              styles.wash,
              { backgroundColor: isPrimary ? colors.primaryForeground : colors.glassPress },
              washStyle,
            ]}
          />
          <Animated.View style={[styles.row, labelStyle]}>
            {icon}
            <Text style={[styles.label, { color: ink }]}>
              {label}
            </Text>
          </Animated.View>
          <Animated.View aria-hidden style={[styles.spinner, spinnerStyle]}>
            <ActivityIndicator aria-hidden color={ink} animating={loading} hidesWhenStopped={false} />
          </Animated.View>
        </GlassSurface>
      </Pressable>
    </Animated.View>
  );
}

/** 1 while the flag is set, otherwise 0, with a short way between them. */
const useFollowing = (flag: boolean) =>
  useDerivedValue(() => withTiming(flag ? 1 : 0, { duration: duration.fast, easing: ease }));

const styles = StyleSheet.create({
  // It grows with the phone's text size.
  capsule: { minHeight: size.control, justifyContent: 'center', paddingHorizontal: spacing.xl, paddingVertical: spacing.sm },
  wash: { ...StyleSheet.absoluteFill, borderRadius: radius.control, pointerEvents: 'none' },
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: spacing.sm + 2 },
  label: { ...typography.button, ...breaksLongWords, flexShrink: 1, textAlign: 'center' },
  spinner: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center', pointerEvents: 'none' },
});
