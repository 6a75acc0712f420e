import { StyleSheet, Text, View } from 'react-native';

import { palettes } from '@/foundation/theme/palettes';
import { radius, spacing, typography } from '@/foundation/theme/tokens';

/** Fills the screen of a build that lacks a setting. Always light: there is no look to follow yet. */
export function SetupNotice({ title, detail }: { title: string; detail: string }) {
  return (
    <View style={styles.screen}>
      <View style={styles.card}>
        <Text style={styles.title}>{title}</Text>
        <Text style={styles.detail}>{detail}</Text>
      </View>
    </View>
  );
}

const colors = palettes.light;

const styles = StyleSheet.create({
  screen: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: spacing.xl, backgroundColor: colors.background },
  card: {
    gap: spacing.sm,
    padding: spacing.lg,
    borderRadius: radius.panel,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: colors.border,
    backgroundColor: colors.surface,
  },
  title: { ...typography.label, color: colors.danger },
  detail: { ...typography.caption, color: colors.foregroundSoft },
});
