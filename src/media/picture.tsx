import { Image, type ImageLoadEventData } from 'expo-image';
import { useEffect, useRef } from 'react';
import { Pressable, StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import Animated from 'react-native-reanimated';

import { tap } from '@/foundation/haptics';
import { useReducedMotion } from '@/foundation/reduced-motion';
import { useRowNear } from '@/foundation/visibility';

import { useFetches } from './fetches';
import { useMessageMeasures, usePictureSize } from './message-measures';
import { useCachePolicy } from './picture-cache';
import { PictureGleam } from './picture-gleam';
import type { PictureFit, ViewerOrigin } from './picture-viewer';
import { ARRIVAL_MS, usePictureLoad } from './use-picture-load';
import { useViewerThumbnail } from './viewer-thumbnail';
import { WaitingPicture } from './waiting-picture';

interface Props {
  /** On the web or on the phone. */
  uri: string;
  /** Under which the image cache keeps the picture, instead of its address. */
  cacheKey?: string;
  /** The size in pixels, where it is known. */
  width?: number;
  height?: number;
  /** With a height, a ratio or a place of its own, it sizes the picture; otherwise the picture keeps its shape. */
  style?: StyleProp<ViewStyle>;
  radius?: number;
  contentFit?: PictureFit;
  /** Takes the picture's place on the screen, from which a viewer opens. */
  onPress?: (origin: ViewerOrigin) => void;
  onError?: () => void;
  /** Takes the natural size once the picture has loaded. */
  onMeasure?: (width: number, height: number) => void;
  accessibilityLabel?: string;
  /** The picture may be animated; it then moves only while its row is near. */
  moving?: boolean;
  entrance?: 'dissolve' | 'none';
}

/** Three wide, two high: the shape of a picture that nobody has measured yet. */
const UNKNOWN_RATIO = 1.5;

/** A picture from an address, which keeps its place while it loads. */
export function Picture(props: Props) {
  const { uri, accessibilityLabel, style, radius } = props;
  const [mayFetch, fetch] = useFetches(uri);
  if (mayFetch) return <FetchedPicture {...props} />;
  const frame = isSized(style) && [{ borderRadius: radius }, style];
  return <WaitingPicture uri={uri} alt={accessibilityLabel} onPress={fetch} frame={frame} />;
}

function isSized(style: StyleProp<ViewStyle>): boolean {
  const { height, aspectRatio, flex, flexGrow, position } = StyleSheet.flatten(style) ?? {};
  return [height, aspectRatio, flex, flexGrow].some((value) => value !== undefined) || position === 'absolute';
}

function FetchedPicture({
  uri,
  cacheKey,
  width,
  height,
  style,
  radius,
  contentFit = 'cover',
  onPress,
  onError,
  onMeasure,
  accessibilityLabel,
  moving = false,
  entrance = 'dissolve',
}: Props) {
  const isNear = useRowNear();
  const isReduced = useReducedMotion();
  const { report } = useMessageMeasures();
  const cachePolicy = useCachePolicy(uri);
  const measured = usePictureSize(uri);
  const dissolves = entrance === 'dissolve' && !isReduced;
  const load = usePictureLoad(uri, dissolves);
  const { stage } = load;
  const { ref, style: thumbnailStyle, locate } = useViewerThumbnail(uri, cacheKey);
  const image = useAnimationControl((moving || load.isAnimated) && stage !== 'failed', isNear, stage);

  const given = width && height ? { width, height } : undefined;
  const natural = given ?? measured ?? load.size;

  const loaded = (event: ImageLoadEventData) => {
    load.loaded(event);
    const { source } = event;
    if (source.width > 0 && source.height > 0) onMeasure?.(source.width, source.height);
    if (!given && !measured) report?.picture(uri, source.width, source.height);
  };
  const failed = () => {
    load.failed();
    onError?.();
  };

  const hasSize = isSized(style);
  const own = StyleSheet.flatten(style) ?? {};
  const ownRadius = hasSize && typeof own.borderRadius === 'number' ? own.borderRadius : undefined;
  const borderRadius = ownRadius ?? radius ?? (hasSize ? 0 : 12);
  const shape = hasSize ? style : { width: '100%' as const, aspectRatio: natural ? natural.width / natural.height : UNKNOWN_RATIO };

  const box = (
    <Animated.View ref={ref} style={[shape, styles.box, { borderRadius }, thumbnailStyle]}>
      {(stage === 'waiting' || stage === 'arriving') && <PictureGleam still={!isNear || stage === 'arriving'} />}
      {stage !== 'failed' && (
        <Image
          // A picture of another address is another view, so that no late event of the old one is taken for its own.
          key={uri}
          ref={image}
          source={{ uri, cacheKey }}
          cachePolicy={cachePolicy}
          contentFit={contentFit}
          // Left to themselves, browsers fetch it only close to the screen, and in a tall row it would gleam unseen for good.
          loading={isNear ? 'eager' : 'lazy'}
          transition={dissolves ? DISSOLVE : null}
          accessible={!onPress && accessibilityLabel !== undefined}
          accessibilityLabel={onPress ? '' : (accessibilityLabel ?? '')}
          onLoad={loaded}
          onError={failed}
          style={StyleSheet.absoluteFill}
        />
      )}
      {onPress && stage !== 'failed' && (
        <Pressable
          role="button"
          accessibilityLabel={accessibilityLabel}
          onPress={() => {
            tap();
            locate(onPress, borderRadius, contentFit);
          }}
          style={({ pressed }) => [StyleSheet.absoluteFill, pressed && styles.held]}
        />
      )}
    </Animated.View>
  );
  return hasSize ? box : <View style={[styles.frame, { maxWidth: natural?.width }, style]}>{box}</View>;
}

/** Plays an animated picture only while it can be seen. */
function useAnimationControl(isMoving: boolean, isNear: boolean, stage: string) {
  const image = useRef<Image>(null);
  useEffect(() => {
    if (!isMoving) return;
    const refused = () => {};
    if (isNear) image.current?.startAnimating().catch(refused);
    else image.current?.stopAnimating().catch(refused);
  }, [isMoving, isNear, stage]);
  return image;
}

const DISSOLVE = { duration: ARRIVAL_MS, timing: 'ease-out', effect: 'cross-dissolve' } as const;

const styles = StyleSheet.create({
  frame: { width: '100%' },
  box: { overflow: 'hidden', borderCurve: 'continuous' },
  held: { backgroundColor: 'rgba(0, 0, 0, 0.14)' },
});
