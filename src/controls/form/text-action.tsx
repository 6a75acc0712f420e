import { Pressable } from 'react-native';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';

import { usePress } from '@/foundation/press';
import { createThemedStyles } from '@/foundation/theme/theme';
import { spacing, typography } from '@/foundation/theme/tokens';
import { keepsFieldFocus } from '@/platform/small-differences';

interface TextActionProps {
  label: string;
  onPress: () => void;
  disabled?: boolean;
  tone?: 'default' | 'muted';
}

/** Words to press. */
export function TextAction({ label, onPress, disabled = false, tone = 'default' }: TextActionProps) {
  const styles = useStyles();
  const { handlers, progress } = usePress({ haptic: false });
  const pressedStyle = useAnimatedStyle(() => ({ opacity: 1 - 0.45 * progress.get() }));

  return (
    <Pressable
      {...handlers}
      {...keepsFieldFocus}
      role="button"
      aria-label={label}
      disabled={disabled}
      hitSlop={spacing.md}
      onPress={onPress}
      style={styles.action}
    >
      <Animated.Text style={[styles.label, (disabled || tone === 'muted') && styles.muted, pressedStyle]}>
        {label}
      </Animated.Text>
    </Pressable>
  );
}

const useStyles = createThemedStyles((colors) => ({
  // Large text wraps beside what else is in the line.
  action: { flexShrink: 1 },
  label: { ...typography.subtitle, fontWeight: '600', color: colors.foreground },
  muted: { color: colors.foregroundMuted },
}));
