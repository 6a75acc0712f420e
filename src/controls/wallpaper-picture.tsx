import { Image, type ImageProps } from 'expo-image';
import { StyleSheet, View } from 'react-native';

import type { PictureSource } from '@/foundation/look/wallpaper';
import { BLURS_PICTURE } from '@/platform/small-differences';

/** How every view of a wallpaper loads it, so that all of them share one picture in memory. */
export const WALLPAPER_PICTURE = { contentFit: 'cover', cachePolicy: 'memory-disk', allowDownscaling: false } as const;

const CROSS_FADE_MS = 250;

interface Props extends Pick<ImageProps, 'blurRadius' | 'onLoad'> {
  source: PictureSource;
}

/** Fills its parent with a wallpaper's picture, sharp or blurred. Another one fades in over it. */
export function WallpaperPicture({ blurRadius = 0, ...picture }: Props) {
  // Where a blur fades out towards the edges, they lie outside.
  const inset = BLURS_PICTURE ? 0 : -2 * blurRadius;
  return (
    <View style={styles.clip}>
      <Image
        {...WALLPAPER_PICTURE}
        {...picture}
        blurRadius={blurRadius}
        accessibilityLabel=""
        transition={CROSS_FADE_MS}
        style={{ position: 'absolute', top: inset, bottom: inset, left: inset, right: inset }}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  clip: { ...StyleSheet.absoluteFill, overflow: 'hidden', pointerEvents: 'none' },
});
