/*
 * Draws the top of the log's sheet: a small centred bar, the title as a heading and a muted
 * summary, with at most two lines for either text.
 */
import { Text, View } from 'react-native';

import { createThemedStyles } from '@/foundation/theme/theme';
import { spacing, typography } from '@/foundation/theme/tokens';

export function LogHead({ title, summary }: { title: string; summary: string }) {
  const styles = useStyles();
  // With collapsable off, React Native keeps the head as a real native view instead of flattening
  // it away.
  return (
    <View collapsable={false} style={styles.head}>
      <View style={styles.grabber} />
      <Text role="heading" numberOfLines={2} style={styles.title}>
        {title}
      </Text>
      <Text numberOfLines={2} style={styles.summary}>
        {summary}
      </Text>
    </View>
  );
}

/**
 * The radius is half the bar's height of 5, which makes its ends round.
 */
const useStyles = createThemedStyles((colors) => ({
  head: { paddingTop: spacing.sm, paddingHorizontal: spacing.lg, paddingBottom: spacing.lg },
  grabber: {
    alignSelf: 'center',
    width: 36,
    height: 5,
    borderRadius: 2.5,
    marginBottom: spacing.lg,
    backgroundColor: colors.input,
  },
  title: { ...typography.title, color: colors.foreground },
  summary: { ...typography.subtitle, marginTop: spacing.xs, color: colors.foregroundMuted },
}));
