/*
 * Wraps one photo of the strip and shrinks it while the held finger is over it. The hover travels
 * as a shared value, so a moving finger animates tiles without rendering them.
 */
import { memo } from 'react';
import Animated, { useAnimatedStyle, useDerivedValue, withSpring, type SharedValue } from 'react-native-reanimated';

import { spring } from '@/foundation/motion';
import type { LibraryPhoto } from '@/platform/photo-library';

import { PhotoTile } from './photo-tile';
import { TILE_RADIUS } from './strip-geometry';

/**
 * Times the tile's size: a tile of 100 looks 90 wide, while its place in the row stays the same.
 */
const HOVER_SCALE = 0.9;

interface Props {
  photo: LibraryPhoto;
  index: number;
  size: number;
  picked: boolean;
  /** The place of the photo under the held finger. */
  hovered: SharedValue<number>;
  onChoose: (photo: LibraryPhoto) => void;
}

/**
 * The memo helps only while photo and onChoose keep their identity; a new function on each render
 * would draw each tile again.
 */
export const StripTile = memo(function StripTile({ photo, index, size, picked, hovered, onChoose }: Props) {
  const scale = useDerivedValue(() => withSpring(hovered.get() === index ? HOVER_SCALE : 1, spring.press));
  const style = useAnimatedStyle(() => ({ transform: [{ scale: scale.get() }] }));
  return (
    <Animated.View style={[square, { width: size, height: size }, style]}>
      <PhotoTile photo={photo} size={size} picked={picked} onToggle={onChoose} />
    </Animated.View>
  );
});

const square = { borderRadius: TILE_RADIUS, borderCurve: 'continuous', overflow: 'hidden' } as const;
