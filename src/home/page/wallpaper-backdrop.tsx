import { Image, type ImageLoadEventData } from 'expo-image';
import { StyleSheet } from 'react-native';

import { useFrost } from '@/controls/frost';
import { noteWallpaperSize } from '@/controls/wallpaper-size';
import { WALLPAPER_PICTURE, WallpaperPicture } from '@/controls/wallpaper-picture';
import { refreshPalette } from '@/foundation/look/account-look';
import { bitmapKeyOf, markFrostReady, useFrostPending, useShownFrost } from '@/foundation/look/frost';
import { studyPicture } from '@/foundation/look/picture-light';
import { useWallpaper } from '@/foundation/look/wallpaper';

/** The wallpaper under the whole home screen, sharp or blurred as the person likes it. */
export function WallpaperBackdrop() {
  const wallpaper = useWallpaper();
  const shown = useShownFrost(useFrost());
  if (!wallpaper) return null;
  const { key, source, fullBlur } = wallpaper;
  const blurred = fullBlur ? shown : null;

  const learn = async ({ source: { width, height } }: ImageLoadEventData) => {
    noteWallpaperSize(key, width, height);
    if (await studyPicture(key, source)) refreshPalette();
  };

  return (
    <>
      <WallpaperPicture
        source={blurred?.source ?? source}
        blurRadius={blurred?.blurRadius}
        onLoad={blurred ? undefined : learn}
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
      {...WALLPAPER_PICTURE}
      key={bitmapKeyOf(frost)}
      source={frost.source}
      blurRadius={frost.blurRadius}
      accessibilityLabel=""
      onLoad={done}
      onError={done}
      style={styles.unseen}
    />
  );
}

const styles = StyleSheet.create({
  unseen: { position: 'absolute', width: 1, height: 1, opacity: 0, pointerEvents: 'none' },
});
