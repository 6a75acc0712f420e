import IconChevronRight from '@tabler/icons-react-native/IconChevronRight';
import { Pressable, StyleSheet, Text } from 'react-native';
import Animated from 'react-native-reanimated';

import { Icon } from '@/foundation/icon';
import { usePressWash } from '@/foundation/press';
import { createThemedStyles } from '@/foundation/theme/theme';
import { radius, spacing, typography } from '@/foundation/theme/tokens';

interface LinkRowProps {
  label: string;
  onPress: () => void;
  accessibilityHint: string;
}

/** Leads to another screen. */
export function LinkRow({ label, onPress, accessibilityHint }: LinkRowProps) {
  const styles = useStyles();
  const { handlers, washStyle } = usePressWash();
  return (
    <Pressable
      {...handlers}
      role="button"
      aria-label={label}
      accessibilityHint={accessibilityHint}
      onPress={onPress}
      style={styles.row}
    >
      <Animated.View style={[styles.wash, washStyle]} />
      <Text numberOfLines={1} maxFontSizeMultiplier={1.3} style={styles.label}>
        {label}
      </Text>
      <Icon sf="chevron.right" fallback={IconChevronRight} size={14} weight="semibold" ink="foregroundMuted" />
    </Pressable>
  );
}

const useStyles = createThemedStyles((colors) => ({
  row: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    paddingHorizontal: 14,
    overflow: 'hidden',
    borderRadius: radius.card,
    borderCurve: 'continuous',
    backgroundColor: colors.sheetCard,
  },
  wash: { ...StyleSheet.absoluteFill, backgroundColor: colors.hover, pointerEvents: 'none' },
  label: { ...typography.label, flex: 1, color: colors.foreground },
}));
