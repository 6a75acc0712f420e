import { Text, View } from 'react-native';

import { useShellInsets } from '@/app-state/shell-geometry';
import { PressableScale } from '@/controls/pressable-scale';
import { createThemedStyles, useTextHalo } from '@/foundation/theme/theme';
import { size, spacing, typography } from '@/foundation/theme/tokens';
import { breaksLongWords } from '@/platform/styles';

import { useListTop } from './list-top';

interface Props {
  title: string;
  detail?: string;
  action?: { label: string; onPress: () => void };
  /** Stands in the middle of its parent, else at its top. */
  fill?: boolean;
}

/** Says why there is nothing to list. */
export function PageMessage({ title, detail, action, fill = true }: Props) {
  const styles = useStyles();
  const halo = useTextHalo();
  const paddingTop = useListTop();
  const { bottom: paddingBottom } = useShellInsets();
  return (
    <View style={[styles.message, fill ? [styles.fill, { paddingTop, paddingBottom }] : styles.inline]}>
      <Text style={[styles.title, halo]}>{title}</Text>
      {detail ? <Text style={[styles.detail, halo]}>{detail}</Text> : null}
      {action && (
        <PressableScale accessibilityLabel={action.label} onPress={action.onPress} style={styles.button}>
          <Text style={styles.label}>{action.label}</Text>
        </PressableScale>
      )}
    </View>
  );
}

const useStyles = createThemedStyles((colors) => ({
  message: { alignItems: 'center', gap: spacing.sm, paddingHorizontal: spacing.xxl },
  fill: { flex: 1, justifyContent: 'center' },
  inline: { paddingTop: spacing.xxl },
  title: { ...typography.callout, fontWeight: '500', textAlign: 'center', color: colors.foregroundSoft, ...breaksLongWords },
  detail: { ...typography.subtitle, textAlign: 'center', color: colors.foregroundMuted },
  button: {
    height: size.controlSmall,
    marginTop: spacing.sm,
    paddingHorizontal: spacing.xl,
    justifyContent: 'center',
    borderRadius: size.controlSmall / 2,
    backgroundColor: colors.secondary,
  },
  label: { ...typography.label, color: colors.foreground },
}));
