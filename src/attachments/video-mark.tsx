import IconVideoFilled from '@tabler/icons-react-native/IconVideoFilled';
import { StyleSheet, Text, View } from 'react-native';

import { Icon } from '@/foundation/icon';

import { formatDuration } from './file-types';

interface Props {
  durationMs?: number;
  /** Also with a small camera. */
  glyph?: boolean;
}

/** Tells in a picture's corner that it is a video, and how long. */
export const VideoMark = ({ durationMs, glyph = false }: Props) => (
  <View style={styles.mark}>
    {glyph && <Icon sf="video.fill" fallback={IconVideoFilled} size={10} color="#ffffff" />}
    <Text maxFontSizeMultiplier={1.2} style={styles.length}>
      {formatDuration(durationMs) || 'Video'}
    </Text>
  </View>
);

const styles = StyleSheet.create({
  mark: {
    position: 'absolute',
    right: 5,
    bottom: 4,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 3,
    pointerEvents: 'none',
  },
  length: {
    fontSize: 12,
    fontWeight: '600',
    fontVariant: ['tabular-nums'],
    color: '#ffffff',
    textShadowColor: 'rgba(0, 0, 0, 0.5)',
    textShadowOffset: { width: 0, height: 0 },
    textShadowRadius: 4,
  },
});
