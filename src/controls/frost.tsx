import { useMemo } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';

import { palettePref } from '@/foundation/look/accent';
import { useShownFrost, type Frost } from '@/foundation/look/frost';
import { usePictureLight } from '@/foundation/look/picture-light';
import { useWallpaper } from '@/foundation/look/wallpaper';
import { useStore } from '@/foundation/store';
import { useScheme } from '@/foundation/theme/scheme';
import { BLURS_PICTURE } from '@/platform/small-differences';

import { useWallpaperSize } from './wallpaper-size';
import { blurRadiusFor, frostBlurOf, veilOf } from './veil';
import { WallpaperPicture } from './wallpaper-picture';

/** How the wallpaper shows behind text. The same record until something about it changes. */
export function useFrost(): Frost | null {
  const wallpaper = useWallpaper();
  const picture = useWallpaperSize(wallpaper);
  const light = usePictureLight(wallpaper?.key ?? null);
  const { width, height } = useWindowDimensions();
  const scheme = useScheme();
  const palette = useStore(palettePref);

  return useMemo(() => {
    if (!wallpaper) return null;
    const { key, source, frost } = wallpaper;
    const blur = frostBlurOf(frost);
    return {
      key,
      source,
      blurRadius: BLURS_PICTURE ? blurRadiusFor(picture, { width, height }, blur) : blur,
      veil: veilOf(scheme, palette, frost, light),
    };
  }, [wallpaper, picture, light, width, height, scheme, palette]);
}

/** Fills its parent with the frosted wallpaper, if there is one. */
export function FrostPane({ radius }: { radius?: number }) {
  const frost = useFrost();
  if (!frost) return null;
  return (
    <View style={[styles.layer, radius !== undefined && [styles.rounded, { borderRadius: radius }]]}>
      <FrostImage frost={frost} />
    </View>
  );
}

/** A wallpaper blurred, under its veil. */
export function FrostImage({ frost }: { frost: Frost }) {
  const shown = useShownFrost(frost);
  if (!shown) return null;
  return (
    <>
      <WallpaperPicture source={shown.source} blurRadius={shown.blurRadius} />
      <View style={[styles.layer, { backgroundColor: shown.veil }]} />
    </>
  );
}

const styles = StyleSheet.create({
  layer: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
  rounded: { overflow: 'hidden', borderCurve: 'continuous' },
});
