import { Image, type ImageLoadEventData } from 'expo-image';
import { StyleSheet } from 'react-native';

import { notePictureSize } from '@/chat/thread/picture-size';
import { useFrost } from '@/chat/thread/frost';
import { refreshPalette } from '@/foundation/look/account-look';
import { bitmapKeyOf, markFrostReady, useFrostPending, useShownFrost } from '@/foundation/look/frost';
import { studyPicture } from '@/foundation/look/picture-light';
import { useWallpaper } from '@/foundation/look/wallpaper';

const CROSS_FADE_MS = 250;

/** How every view of a wallpaper loads it, so that all of them share one picture in memory. */
const PICTURE = { contentFit: 'cover', cachePolicy: 'memory-disk', allowDownscaling: false } as const;

/** The wallpaper under the whole home screen, sharp or blurred as the person likes it. */
export function WallpaperBackdrop() {
  const wallpaper = useWallpaper();
  const shown = useShownFrost(useFrost());
  if (!wallpaper) return null;
  const { key, source, fullBlur } = wallpaper;
  const blurred = fullBlur ? shown : null;

  const learn = async ({ source: { width, height } }: ImageLoadEventData) => {
    notePictureSize(key, width, height);
    if (await studyPicture(key, source)) refreshPalette();
  };

  return (
    <>
      <Image
        {...PICTURE}
        source={blurred?.source ?? source}
        blurRadius={blurred?.blurRadius}
        transition={CROSS_FADE_MS}
        onLoad={blurred ? undefined : learn}
        style={styles.picture}
      />
      <FrostSource />
    </>
  );
}

/** Blurs the wallpaper out of sight. The frosted panes change over once that is done. */
function FrostSource() {
  const frost = useFrost();
  const isPending = useFrostPending(frost);
  if (!frost || !isPending) return null;
  const done = () => markFrostReady(frost);
  return (
    <Image
      {...PICTURE}
      key={bitmapKeyOf(frost)}
      source={frost.source}
      blurRadius={frost.blurRadius}
      onLoad={done}
      onError={done}
      style={styles.unseen}
    />
  );
}

const styles = StyleSheet.create({
  picture: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
  unseen: { position: 'absolute', width: 1, height: 1, opacity: 0, pointerEvents: 'none' },
});
