import IconArrowUpRight from '@tabler/icons-react-native/IconArrowUpRight';
import { Image } from 'expo-image';
import { StyleSheet, Text, View } from 'react-native';
import Animated from 'react-native-reanimated';

import { PressableScale } from '@/controls/pressable-scale';
import { Icon, type IconPair } from '@/foundation/icon';
import { createThemedStyles } from '@/foundation/theme/theme';
import { typography } from '@/foundation/theme/tokens';
import type { ViewerOrigin } from '@/media/picture-viewer';
import { useViewerThumbnail } from '@/media/viewer-thumbnail';

/** The side of a row's tile. */
export const FILE_TILE = 40;
export const FILE_TILE_RADIUS = 6;

interface Props {
  glyph: IconPair;
  /** The address of a picture that takes the glyph's place. */
  picture?: string;
  name: string;
  detail?: string;
  /** Cuts a long name in its middle, as the ends of file names say most. */
  middleEllipsis?: boolean;
  /** It opens outside the app. */
  leaves?: boolean;
  /** Gets the place of the picture, from which a viewer opens. */
  onPress?: (origin?: ViewerOrigin) => void;
}

/** One file in a list. */
export function FileRow({ glyph, picture, name, detail, middleEllipsis = false, leaves = false, onPress }: Props) {
  const styles = useStyles();
  const { ref, style, locate } = useViewerThumbnail(picture);
  const press = () => {
    if (!onPress) return;
    if (picture) locate(onPress, FILE_TILE_RADIUS);
    else onPress();
  };
  return (
    <PressableScale
      scaleTo={0.98}
      disabled={!onPress}
      accessibilityRole={leaves ? 'link' : 'button'}
      accessibilityLabel={detail ? `${name}, ${detail}` : name}
      onPress={press}
      style={styles.row}
    >
      <Animated.View ref={ref} style={[styles.tile, style]}>
        {picture ? (
          <Image
            key={picture}
            source={{ uri: picture }}
            contentFit="cover"
            transition={120}
            accessible={false}
            accessibilityLabel=""
            style={StyleSheet.absoluteFill}
          />
        ) : (
          <Icon {...glyph} size={20} ink="foregroundSoft" />
        )}
      </Animated.View>
      <View style={styles.words}>
        <Text numberOfLines={1} ellipsizeMode={middleEllipsis ? 'middle' : 'tail'} style={styles.name}>
          {name}
        </Text>
        {detail && (
          <Text numberOfLines={1} style={styles.detail}>
            {detail}
          </Text>
        )}
      </View>
      {leaves && <Icon sf="arrow.up.right" fallback={IconArrowUpRight} size={14} ink="foregroundMuted" />}
    </PressableScale>
  );
}

const useStyles = createThemedStyles((colors) => ({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 16, paddingVertical: 8 },
  tile: {
    width: FILE_TILE,
    height: FILE_TILE,
    alignItems: 'center',
    justifyContent: 'center',
    overflow: 'hidden',
    borderRadius: FILE_TILE_RADIUS,
    borderCurve: 'continuous',
    backgroundColor: colors.hover,
  },
  words: { flex: 1, minWidth: 0 },
  name: { ...typography.subtitle, color: colors.foreground },
  detail: { ...typography.footnote, color: colors.foregroundMuted },
}));
