/*
 * Lays out the frame that gallery pages share: `Stage` paints the backdrop and scrolls its
 * children over it, and `Section` puts a title above a group of them. Both take their styles from
 * one themed hook, so they follow the theme's colors.
 */
import type { ReactNode } from 'react';
import { ScrollView, Text, View } from 'react-native';

import { FrostPane } from '@/controls/frost';
import { createThemedStyles } from '@/foundation/theme/theme';
import { spacing, typography } from '@/foundation/theme/tokens';
import { WallpaperBackdrop } from '@/home/page/wallpaper-backdrop';

interface StageProps {
  /** Shows the wallpaper itself, and not as it lies behind text. */
  bare?: boolean;
  children: ReactNode;
}

/** A page of the gallery: sections over the chosen wallpaper. */
export function Stage({ bare = false, children }: StageProps) {
  // The order of the children below is the order of painting: wallpaper, frost, content. "handled"
  // lets a button take a tap while the keyboard is up, where the default would spend that tap on
  // closing the keyboard.
  const styles = useStyles();
  return (
    <View style={styles.stage}>
      <WallpaperBackdrop />
      {!bare && <FrostPane />}
      <ScrollView contentContainerStyle={styles.content} keyboardShouldPersistTaps="handled">
        {children}
      </ScrollView>
    </View>
  );
}

interface SectionProps {
  title: string;
  /** One below the other. */
  stacked?: boolean;
  children: ReactNode;
}

/**
 * Children flow in a row that wraps, unless `stacked` is set.
 */
export function Section({ title, stacked = false, children }: SectionProps) {
  const styles = useStyles();
  return (
    <View style={styles.section}>
      <Text style={styles.title}>{title}</Text>
      <View style={stacked ? styles.stack : styles.row}>{children}</View>
    </View>
  );
}

const useStyles = createThemedStyles((colors) => ({
  stage: { flex: 1, backgroundColor: colors.background },
  content: { padding: spacing.lg, paddingBottom: 80, gap: spacing.xl },
  section: { gap: spacing.sm },
  title: { ...typography.footnote, color: colors.foregroundMuted },
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: spacing.md },
  stack: { gap: spacing.sm },
}));
