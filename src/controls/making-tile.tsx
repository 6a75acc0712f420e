import { Image } from 'expo-image';
import { useEffect, useState, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { Easing, useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';

import { Icon, type IconPair } from '@/foundation/icon';
import type { Palette } from '@/foundation/theme/palettes';
import { useColors } from '@/foundation/theme/theme';

import { MakingScene } from './making-scene';
import type { SceneKind } from './making-scenes';
import { Popping } from './popping';
import { useLingeringValue } from './use-lingering';

/** How long a scene takes to make room for the thing that it stood for. */
export const SCENE_SHRINK_MS = 250;
const SCENE_FADE_MS = 180;
const SMOOTH_OUT = Easing.bezier(0.16, 1, 0.3, 1);
const SMALL = 0.5;

interface MakingTileProps {
  icon: IconPair;
  /** Played while the thing is made. */
  scene?: SceneKind;
  /** The glyph pops in. */
  settles?: boolean;
  size?: number;
  /** The size of the glyph. */
  glyph?: number;
  /** Without a ground of its own. */
  bare?: boolean;
  ink?: keyof Palette;
  /** The address of a picture to show in place of the glyph. */
  picture?: string;
}

/** The square tile that stands for a made thing: its glyph or picture, or a scene while it is still being made. */
export function MakingTile({
  icon,
  scene,
  settles = false,
  size = 40,
  glyph = 20,
  bare = false,
  ink = 'foregroundSoft',
  picture,
}: MakingTileProps) {
  const { hover } = useColors();
  const played = useLingeringValue(scene ?? null, SCENE_SHRINK_MS);
  const face = <Icon {...icon} size={glyph} ink={ink} />;

  return (
    <View style={[styles.tile, { width: size, height: size, borderRadius: 0.15 * size }, !bare && { backgroundColor: hover }]}>
      {!scene && (
        <Popping pops={settles} style={styles.layer}>
          {picture ? (
            <TilePicture uri={picture} side={0.8 * size}>
              {face}
            </TilePicture>
          ) : (
            face
          )}
        </Popping>
      )}
      {played && <SceneLayer kind={played} isLeaving={!scene} />}
    </View>
  );
}

function SceneLayer({ kind, isLeaving }: { kind: SceneKind; isLeaving: boolean }) {
  const opacity = useSharedValue(1);
  const scale = useSharedValue(1);
  useEffect(() => {
    if (!isLeaving) return;
    opacity.set(withTiming(0, { duration: SCENE_FADE_MS }));
    scale.set(withTiming(SMALL, { duration: SCENE_SHRINK_MS, easing: SMOOTH_OUT }));
    return () => {
      opacity.set(1);
      scale.set(1);
    };
  }, [isLeaving, opacity, scale]);
  const leaving = useAnimatedStyle(() => ({ opacity: opacity.get(), transform: [{ scale: scale.get() }] }));

  return (
    <Animated.View style={[styles.layer, styles.untouchable, leaving]}>
      <MakingScene kind={kind} />
    </Animated.View>
  );
}

interface TilePictureProps {
  uri: string;
  side: number;
  /** Stands in for a picture that can't be loaded. */
  children: ReactNode;
}

function TilePicture({ uri, side, children }: TilePictureProps) {
  const [hasFailed, setHasFailed] = useState(false);
  if (hasFailed) return children;
  return (
    <View aria-hidden>
      <Image
        source={uri}
        // Nothing of a locked thread goes into files.
        cachePolicy="memory"
        contentFit="contain"
        accessibilityLabel=""
        onError={() => setHasFailed(true)}
        style={{ width: side, height: side }}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  tile: { borderCurve: 'continuous' },
  layer: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center' },
  untouchable: { pointerEvents: 'none' },
});
