import type { ReactNode } from 'react';
import { Text, View } from 'react-native';

import { createThemedStyles, useTextHalo } from '@/foundation/theme/theme';
import { spacing, typography } from '@/foundation/theme/tokens';

interface Props {
  title: string;
  detail: string;
  /** A control under the words. */
  children?: ReactNode;
}

/** Says what could be in an empty place. */
export function EmptyCard({ title, detail, children }: Props) {
  const styles = useStyles();
  const halo = useTextHalo();
  return (
    <View style={styles.card}>
      <Text style={[styles.title, halo]}>{title}</Text>
      <Text style={[styles.detail, halo]}>{detail}</Text>
      {children && <View style={styles.control}>{children}</View>}
    </View>
  );
}

const useStyles = createThemedStyles((colors) => ({
  card: {
    alignItems: 'center',
    gap: spacing.xs,
    padding: spacing.xl,
    borderWidth: 1.5,
    borderStyle: 'dashed',
    borderColor: colors.input,
    borderRadius: 20,
    borderCurve: 'continuous',
  },
  title: { ...typography.callout, fontWeight: '600', textAlign: 'center', color: colors.foreground },
  detail: { ...typography.subtitle, textAlign: 'center', color: colors.foregroundMuted },
  control: { marginTop: spacing.md },
}));
