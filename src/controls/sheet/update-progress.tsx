import { Text, View } from 'react-native';
import Animated, { useAnimatedStyle, useDerivedValue, withTiming } from 'react-native-reanimated';

import { clamp } from '@/foundation/clamp';
import { duration, ease } from '@/foundation/motion';
import { createThemedStyles, useTheme } from '@/foundation/theme/theme';
import { spacing, typography } from '@/foundation/theme/tokens';

const TRACK = { light: 'rgba(0, 0, 0, 0.08)', dark: 'rgba(255, 255, 255, 0.14)' } as const;

interface UpdateProgressProps {
  /** From 0 to 1. */
  progress: number;
  /** Stands under the bar and names it. */
  label: string;
  /** The colour of the done part. */
  fill: string;
}

export function UpdateProgress({ progress, label, fill }: UpdateProgressProps) {
  const styles = useStyles();
  const { scheme } = useTheme();
  const done = clamp(progress);
  const shown = useDerivedValue(() => withTiming(done, { duration: duration.base, easing: ease }));
  const growing = useAnimatedStyle(() => ({ width: `${100 * shown.get()}%` }));

  return (
    <View
      accessible
      role="progressbar"
      aria-label={label}
      aria-valuemin={0}
      aria-valuemax={100}
      aria-valuenow={Math.round(100 * done)}
      style={styles.progress}
    >
      <View style={[styles.track, { backgroundColor: TRACK[scheme] }]}>
        <Animated.View style={[styles.bar, { backgroundColor: fill }, growing]} />
      </View>
      <Text style={styles.label}>{label}</Text>
    </View>
  );
}

const useStyles = createThemedStyles((colors) => ({
  progress: { width: '100%', gap: spacing.sm },
  track: { height: 6, borderRadius: 3, overflow: 'hidden' },
  bar: { height: '100%', borderRadius: 3 },
  label: { ...typography.footnote, fontVariant: ['tabular-nums'], color: colors.foregroundMuted, textAlign: 'center' },
}));
