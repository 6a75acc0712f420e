import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { PillButton } from '@/controls/pill-button';
import { createThemedStyles } from '@/foundation/theme/theme';
import { spacing } from '@/foundation/theme/tokens';

interface Props {
  restoring: boolean;
  onLatest: () => void;
  onRestore: () => void;
}

/** Stands under an earlier version. */
export function VersionBar({ restoring, onLatest, onRestore }: Props) {
  const styles = useStyles();
  const { bottom } = useSafeAreaInsets();
  return (
    <View style={[styles.bar, { paddingBottom: spacing.md + bottom }]}>
      <View style={styles.button}>
        <PillButton label="Back to latest" onPress={onLatest} />
      </View>
      <View style={styles.button}>
        <PillButton primary label="Restore" busy={restoring} onPress={onRestore} />
      </View>
    </View>
  );
}

const useStyles = createThemedStyles((colors) => ({
  bar: {
    flexDirection: 'row',
    gap: spacing.sm,
    paddingTop: spacing.md,
    paddingHorizontal: spacing.lg,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: colors.hairline,
    backgroundColor: colors.surface,
  },
  button: { flex: 1 },
}));
