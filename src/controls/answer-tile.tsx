import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { createThemedStyles } from '@/foundation/theme/theme';
import { spacing, typography } from '@/foundation/theme/tokens';
import { saidAs } from '@/platform/said-as';

import { Surface } from './surface';

const MAX_FONT_SCALE = 1.35;

interface Props {
  name: string;
  value: string;
  /** There is nothing much to tell. */
  quiet?: boolean;
  /** Read out in place of the name. */
  about?: string;
}

/** What came of something that the person was asked. */
export function AnswerTile({ name, value, quiet = false, about = name }: Props) {
  const styles = useStyles();
  return (
    <Surface style={styles.tile}>
      <View {...saidAs(`${about}: ${value}`)}>
        <Text numberOfLines={1} maxFontSizeMultiplier={MAX_FONT_SCALE} style={styles.name}>
          {name}
        </Text>
        <Text numberOfLines={2} maxFontSizeMultiplier={MAX_FONT_SCALE} style={[styles.value, quiet && styles.quiet]}>
          {value}
        </Text>
      </View>
    </Surface>
  );
}

export const AnswerTiles = ({ children }: { children: ReactNode }) => <View style={row.tiles}>{children}</View>;

const useStyles = createThemedStyles((colors) => ({
  tile: { maxWidth: 240, flexShrink: 1, alignSelf: 'flex-start', paddingHorizontal: spacing.md, paddingVertical: 9 },
  name: { ...typography.caption, color: colors.foregroundMuted },
  value: { ...typography.subtitle, fontWeight: '500', color: colors.foreground },
  quiet: { fontWeight: '400', color: colors.foregroundMuted },
}));

const row = StyleSheet.create({ tiles: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm } });
