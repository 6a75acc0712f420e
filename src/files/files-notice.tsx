/*
 * Draws a centred sentence, with an icon above it if one is given, and holds the ready-made notice
 * for a thread without files.
 */
import IconFiles from '@tabler/icons-react-native/IconFiles';
import { Text, useWindowDimensions, View } from 'react-native';

import { Icon, type IconPair } from '@/foundation/icon';
import { createThemedStyles } from '@/foundation/theme/theme';
import { typography } from '@/foundation/theme/tokens';

/** Takes the place of a list that has nothing to show. */
export function FilesNotice({ glyph, sentence }: { glyph?: IconPair; sentence: string }) {
  const styles = useStyles();
  // Read through the hook, so the notice moves when the window is resized or turned. It starts 28%
  // of the way down: a height of 800 gives 224 of padding.
  const { height } = useWindowDimensions();
  return (
    <View style={[styles.notice, { paddingTop: Math.round(height * 0.28) }]}>
      {glyph && <Icon {...glyph} size={34} weight="light" ink="foregroundMuted" />}
      <Text maxFontSizeMultiplier={1.6} style={styles.sentence}>
        {sentence}
      </Text>
    </View>
  );
}

export const NoFiles = () => <FilesNotice glyph={{ sf: 'doc', fallback: IconFiles }} sentence="No files yet." />;

const useStyles = createThemedStyles((colors) => ({
  notice: { alignItems: 'center', gap: 12, paddingHorizontal: 32 },
  sentence: { ...typography.subtitle, textAlign: 'center', color: colors.foregroundSoft },
}));
