/*
 * Draws a small dark pill, with an icon and a word, over the top left corner of its parent. It
 * keeps no state of its own: presses and its measured place go to the parent, which also needs
 * that place to tell when a dragging finger is over it.
 */
import IconPhotoScan from '@tabler/icons-react-native/IconPhotoScan';
import { StyleSheet, Text, type LayoutChangeEvent } from 'react-native';
import Animated from 'react-native-reanimated';

import { Icon } from '@/foundation/icon';
import { usePress } from '@/foundation/press';

import { LayerPressable } from '../menu/layer-pressable';
import { MAX_TEXT_SCALE, OVER_PICTURE_INK } from '../menu/measures';

const CHIP_INSET = 8;
const HEIGHT = 28;

interface Props {
  onPress: () => void;
  /**
   * The layout is relative to the chip's parent, not to the screen.
   */
  onLayout: (event: LayoutChangeEvent) => void;
}

/** Leads from the strip to all photos. */
export function PhotosChip({ onPress, onLayout }: Props) {
  // The scale goes on the inner view, so the area that takes touches keeps its size during a
  // press.
  const { handlers, scaleStyle } = usePress({ scaleTo: 0.94, haptic: false });
  return (
    <LayerPressable
      {...handlers}
      role="button"
      aria-label="All photos"
      hitSlop={6}
      onPress={onPress}
      onLayout={onLayout}
      style={styles.place}
    >
      <Animated.View style={[styles.chip, scaleStyle]}>
        <Icon sf="photo.on.rectangle" fallback={IconPhotoScan} size={14} color={OVER_PICTURE_INK} />
        <Text maxFontSizeMultiplier={MAX_TEXT_SCALE} style={styles.word}>
          Photos
        </Text>
      </Animated.View>
    </LayerPressable>
  );
}

const styles = StyleSheet.create({
  place: { position: 'absolute', top: CHIP_INSET, left: CHIP_INSET },
  chip: {
    height: HEIGHT,
    borderRadius: HEIGHT / 2,
    paddingLeft: 9,
    paddingRight: 11,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    backgroundColor: 'rgba(0, 0, 0, 0.5)',
  },
  word: { fontSize: 14, lineHeight: 18, fontWeight: '600', color: OVER_PICTURE_INK },
});
