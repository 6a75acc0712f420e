import { memo } from 'react';
import { Pressable, Text, View } from 'react-native';

import { Icon } from '@/foundation/icon';
import { createThemedStyles } from '@/foundation/theme/theme';
import { spacing, typography } from '@/foundation/theme/tokens';

import { INSET, LIST_ROW, TAP } from '../metrics';
import { MentionFace } from './mention-face';
import type { PaletteRow } from './palette-rows';

interface Props {
  row: PaletteRow;
  /** The keys have moved to it. */
  marked: boolean;
  onChoose: (row: PaletteRow) => void;
}

/** The rows are as high as each other, whatever the text size. */
const SCALE = { maxFontSizeMultiplier: 1.5 };

export const PaletteLine = memo(function PaletteLine({ row, marked, onChoose }: Props) {
  const styles = useStyles();
  const { title, description, target, glyph } = row;
  return (
    <Pressable
      id={row.id}
      role="button"
      aria-label={description ? `${title}, ${description}` : title}
      onPress={() => onChoose(row)}
      style={({ pressed }) => [styles.row, (pressed || marked) && styles.pressed]}
    >
      <View style={styles.face}>
        {target ? <MentionFace target={target} /> : glyph && <Icon {...glyph} size={19} ink="foregroundMuted" />}
      </View>
      <Text numberOfLines={1} {...SCALE} style={styles.title}>
        {title}
      </Text>
      {description && (
        <Text numberOfLines={1} {...SCALE} style={styles.description}>
          {description}
        </Text>
      )}
    </Pressable>
  );
});

const useStyles = createThemedStyles((colors) => ({
  row: { flexDirection: 'row', alignItems: 'center', height: LIST_ROW, paddingLeft: INSET, paddingRight: 14 },
  pressed: { backgroundColor: colors.hover },
  face: { width: TAP, alignItems: 'center' },
  title: { ...typography.callout, flexShrink: 0, maxWidth: '58%', marginLeft: spacing.xs, color: colors.foreground },
  description: { ...typography.subtitle, flex: 1, marginLeft: 10, color: colors.foregroundMuted },
}));
