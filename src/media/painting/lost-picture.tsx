/*
 * Fills the place of a missing picture with a tile that holds an icon and a short text. The tile
 * sets no width or height itself, so the caller's style has to bring them, and as that style comes
 * last it also wins over the tile's own values.
 */
import IconPhoto from '@tabler/icons-react-native/IconPhoto';
import { Text, View, type StyleProp, type ViewStyle } from 'react-native';

import { Icon } from '@/foundation/icon';
import { createThemedStyles } from '@/foundation/theme/theme';

/** Stands where a painted picture couldn't be loaded, or never came to be. */
export function LostPicture({ style }: { style: StyleProp<ViewStyle> }) {
  const styles = useStyles();
  return (
    <View style={[styles.tile, style]}>
      <Icon sf="photo" fallback={IconPhoto} size={20} ink="foregroundMuted" />
      <Text maxFontSizeMultiplier={1.3} style={styles.words}>
        Couldn’t load this image
      </Text>
    </View>
  );
}

const useStyles = createThemedStyles((colors) => ({
  tile: {
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    paddingHorizontal: 12,
    borderCurve: 'continuous',
    backgroundColor: colors.surface,
  },
  words: { fontSize: 13, lineHeight: 18, textAlign: 'center', color: colors.foregroundMuted },
}));
