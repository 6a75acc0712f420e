/*
 * Shows a picture and, if it was just painted, lets it come out of a blurred copy of itself. The
 * picture reports its size, the blurred copy loads or is given up, and only then is `onReady`
 * called. The parent answers by setting `revealing`, which eases the scale to 1 and the haze to
 * nothing. When that has run to its end, the haze is unmounted and the scaling style dropped.
 */
import { Image } from 'expo-image';
import { useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import type { Size } from '@/message/measured-sizes';
import { useSteadyCallback } from '@/platform/steady-callback';

import { Picture } from '../picture';
import { useCachePolicy } from '../picture-cache';
import type { ViewerOrigin } from '../picture-viewer';
import { MORPH } from './frame-shape';

interface Props {
  src: string;
  label: string;
  /** It comes out of a haze, once it is `revealing`. Settled when it is first drawn. */
  focuses: boolean;
  revealing: boolean;
  /** Takes the natural size as soon as there is something to reveal. */
  onReady: (width: number, height: number) => void;
  onOpen?: (origin: ViewerOrigin) => void;
  onError: () => void;
}

const ENLARGED = 1.06;
const HAZE = 40;
const HAZE_PATIENCE_MS = 1200;

/** A picture that was just painted. */
export function PaintFocus({ src, label, focuses: given, revealing, onReady, onOpen, onError }: Props) {
  const [focuses] = useState(given);
  const cachePolicy = useCachePolicy(src);
  const [size, setSize] = useState<Size | null>(null);
  // Without a focus it begins as `failed`, so no haze is mounted and nothing waits for one.
  const [haze, setHaze] = useState<'waiting' | 'ready' | 'failed'>(focuses ? 'waiting' : 'failed');
  const [isFocused, setIsFocused] = useState(!focuses);
  const scale = useSharedValue(focuses ? ENLARGED : 1);
  const hazeOpacity = useSharedValue(focuses ? 1 : 0);

  // The wait starts once the size is known. If the haze has neither loaded nor failed 1.2 seconds
  // later, the picture goes on without it.
  useEffect(() => {
    if (!size || haze !== 'waiting') return;
    const timer = setTimeout(() => setHaze('failed'), HAZE_PATIENCE_MS);
    return () => clearTimeout(timer);
  }, [haze, size]);

  const ready = useSteadyCallback(() => size && onReady(size.width, size.height));
  const isReady = size !== null && haze !== 'waiting';
  // The first size is kept and the haze never returns to `waiting`, so `isReady` turns true once
  // and doesn't fall back.
  useEffect(() => {
    if (isReady) ready();
  }, [isReady, ready]);

  const settles = focuses && revealing;
  // Both values start together with the timing that frames use for their shape. The end callback
  // runs on the UI thread, hence the hop to set React state, and a cancelled animation doesn't
  // count as over.
  useEffect(() => {
    if (!settles) return;
    scale.set(withTiming(1, MORPH));
    hazeOpacity.set(
      withTiming(0, MORPH, (isOver) => {
        'worklet';
        if (isOver) scheduleOnRN(setIsFocused, true);
      }),
    );
  }, [hazeOpacity, scale, settles]);

  const scaled = useAnimatedStyle(() => ({ transform: [{ scale: scale.get() }] }));
  const hazy = useAnimatedStyle(() => ({ opacity: hazeOpacity.get() }));
  return (
    <Animated.View style={[StyleSheet.absoluteFill, !isFocused && scaled]}>
      <Picture
        uri={src}
        accessibilityLabel={label}
        entrance={focuses ? 'none' : 'dissolve'}
        onPress={onOpen}
        onMeasure={(width, height) => setSize((now) => now ?? { width, height })}
        onError={onError}
        style={StyleSheet.absoluteFill}
      />
      {!isFocused && haze !== 'failed' && (
        <Animated.View aria-hidden style={[StyleSheet.absoluteFill, styles.haze, hazy]}>
          <Image
            source={src}
            blurRadius={HAZE}
            accessibilityLabel=""
            contentFit="cover"
            cachePolicy={cachePolicy}
            onLoad={() => setHaze('ready')}
            onError={() => setHaze('failed')}
            style={StyleSheet.absoluteFill}
          />
        </Animated.View>
      )}
    </Animated.View>
  );
}

const styles = StyleSheet.create({ haze: { pointerEvents: 'none' } });
