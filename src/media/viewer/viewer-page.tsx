/*
 * Draws one page of the viewer: the full picture, a preview that may stand in for it, and the
 * signs for loading and failure. Loading a picture corrects its known shape, and displaying it
 * starts its fade and, on the first page, lets the opening begin. Four nested views share the
 * movement: the pager places the page, the picture pans and zooms, the frame crops, and the canvas
 * scales. They read the viewer's shared values directly, so movement needs no React render.
 */
import { Image, type ImageLoadEventData } from 'expo-image';
import { memo, useState } from 'react';
import { ActivityIndicator, StyleSheet, Text } from 'react-native';
import Animated, {
  cancelAnimation,
  FadeIn,
  FadeOut,
  useAnimatedReaction,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
} from 'react-native-reanimated';
import { scheduleOnUI } from 'react-native-worklets';

import { cachePolicyFor } from '../picture-cache';
import type { ViewerImage } from '../picture-viewer';
import { rememberPicture } from '../remembered-pictures';
import { CHROME_INK, CHROME_SCALE } from './chrome-text';
import { fitRect, flightFrame, Mode, PAGE_GAP } from './geometry';
import type { ViewerMotion } from './viewer-motion';

/** What a thumbnail shows, and under which name the image cache keeps it. */
interface Preview {
  uri: string;
  cacheKey?: string;
}

interface Props {
  image: ViewerImage;
  index: number;
  /** The picture that the viewer opened with. */
  initial: boolean;
  /** Stands in until the full picture has come. */
  preview?: Preview;
  /** Nobody knows its shape yet. */
  loading: boolean;
  motion: ViewerMotion;
}

const ARRIVAL = { duration: 160 };
/** A picture that comes sooner needs no sign that it is on its way. */
const SOON_MS = 400;
/** Two tellings of one picture's shape may differ by a pixel. */
const SAME_SHAPE = 0.01;

/**
 * Corrects a page's place once the real shape is known. A fit of 300 by 200 against a 3000 by 2001
 * picture differs by about 0.0005, below the limit, so it stays and nothing jumps. A real change
 * sets a new array, since changing the old one in place would not wake the styles that read it.
 */
function refit({ fits, screen }: Pick<ViewerMotion, 'fits' | 'screen'>, index: number, ratio: number) {
  'worklet';
  const now = fits.get();
  const fit = now[index];
  if (fit && Math.abs(fit.width / fit.height / ratio - 1) < SAME_SHAPE) return;
  fits.set(now.map((each, at) => (at === index ? fitRect(ratio, screen.get()) : each)));
}

export const ViewerPage = memo(function ViewerPage({ image, index, initial, preview, loading, motion }: Props) {
  const { url, caption } = image;
  const { fits, screen, displayed } = motion;
  // A preview with the same address as the picture needs no layer of its own. Its cache key then
  // goes to the full image instead, so the cached copy can be used.
  const distinct = preview && preview.uri !== url ? preview : undefined;
  // The full picture starts transparent only if a separate preview covers for it, or if its shape
  // is unknown and there is no preview. Otherwise it starts opaque and the later fade has nothing
  // to change.
  const { loaded, fullReady } = useArrival(motion, distinct !== undefined, distinct !== undefined || (loading && !preview));
  const { pager, picture, frame, canvas } = usePageStyles(motion, index);
  // Drives the spinner and the failure text, neither of which is drawn over a separate preview.
  // The spinner holds back for `SOON_MS`, except when the shape is unknown and there is no
  // preview.
  const [stage, setStage] = useState<'waiting' | 'there' | 'failed'>('waiting');

  const full = useAnimatedStyle(() => ({ opacity: loaded.get() }));
  // The two opacities add up to 1: with `loaded` at 0.25 the preview is still at 0.75.
  const standIn = useAnimatedStyle(() => ({ opacity: 1 - loaded.get() }));

  // Called by the preview and by the full picture, so whichever is drawn first releases the
  // opening. Other pages must not, as the flight shows only the first picture.
  const show = () => {
    if (initial) displayed.set(true);
  };
  const load = ({ source: { width, height } }: ImageLoadEventData) => {
    // A zero height or width would give a ratio that no fit can be made from.
    if (!(width > 0 && height > 0)) return;
    rememberPicture(url, width, height);
    scheduleOnUI(refit, { fits, screen }, index, width / height);
  };

  return (
    <Animated.View style={[styles.layer, pager]}>
      <Animated.View style={[styles.layer, picture]}>
        <Animated.View style={[styles.frame, frame]}>
          <Animated.View style={[styles.canvas, canvas]}>
            {distinct && (
              <Animated.View style={[styles.layer, standIn]}>
                <Image
                  {...WHOLE}
                  cachePolicy={cachePolicyFor(distinct.uri)}
                  source={{ uri: distinct.uri, cacheKey: distinct.cacheKey }}
                  accessibilityLabel=""
                  onDisplay={show}
                />
              </Animated.View>
            )}
            <Animated.View style={[styles.layer, full]}>
              <Image
                {...WHOLE}
                cachePolicy={cachePolicyFor(url)}
                source={{ uri: url, cacheKey: distinct ? undefined : preview?.cacheKey }}
                accessibilityLabel={caption ?? 'Picture'}
                onLoad={load}
                onDisplay={() => {
                  // Set on display rather than on load, so the preview doesn't fade before there
                  // are pixels to take its place.
                  fullReady.set(true);
                  setStage('there');
                  show();
                }}
                onError={() => setStage('failed')}
              />
            </Animated.View>
          </Animated.View>
          {!distinct && stage === 'waiting' && (
            <Animated.View
              entering={FadeIn.delay(loading && !preview ? 0 : SOON_MS)}
              exiting={FadeOut.duration(ARRIVAL.duration)}
              style={[styles.layer, styles.middle]}
            >
              <ActivityIndicator accessibilityLabel="Loading" color="rgba(255, 255, 255, 0.6)" />
            </Animated.View>
          )}
          {!distinct && stage === 'failed' && (
            <Animated.View style={[styles.layer, styles.middle]}>
              <Text {...CHROME_SCALE} style={styles.failure}>
                Couldn’t load this image
              </Text>
            </Animated.View>
          )}
        </Animated.View>
      </Animated.View>
    </Animated.View>
  );
});

/** Fades the full picture in, but never under the finger or on the way out. */
function useArrival({ closing, mode, dragY }: ViewerMotion, hasPreview: boolean, waits: boolean) {
  const loaded = useSharedValue(waits ? 0 : 1);
  const fullReady = useSharedValue(false);
  useAnimatedReaction(
    () =>
      fullReady.get() && (!hasPreview || (!closing.get() && mode.get() !== Mode.Dismissing && dragY.get() === 0)),
    (mayArrive, before) => {
      // With a preview, a drag or closing that starts mid-fade stops `loaded` where it stands, and
      // the fade goes on from there when `dragY` is back at 0. Without one there is nothing else
      // to see, so the picture fades in regardless.
      if (mayArrive === before) return;
      if (mayArrive) loaded.set(withTiming(1, ARRIVAL));
      else cancelAnimation(loaded);
    },
  );
  return { loaded, fullReady };
}

function usePageStyles(motion: ViewerMotion, index: number) {
  const { position, active, grows, acquired, shown, panX, panY, dragX, dragY, zoom, fits, from, screen } = motion;

  // At position 1.5, page 2 stands half a page to the right and page 1 half a page to the left,
  // the gap included.
  const pager = useAnimatedStyle(() => ({
    transform: [{ translateX: (index - position.get()) * (screen.get().width + PAGE_GAP) }],
  }));

  const picture = useAnimatedStyle(() => {
    // Zoom, pan and drag belong to the active page alone. Without this, the neighbours would move
    // and grow with it.
    if (active.get() !== index) return { opacity: 1, transform: [{ translateX: 0 }, { translateY: 0 }, { scale: 1 }] };
    const isThere = acquired.get() ? 1 : 0;
    // A picture that flies is either fully there or not at all, because it takes the place of the
    // hidden thumbnail. One that doesn't fly fades with `shown`.
    return {
      opacity: grows.get() ? isThere : shown.get(),
      transform: [
        { translateX: panX.get() + dragX.get() },
        { translateY: panY.get() + dragY.get() },
        { scale: zoom.get() },
      ],
    };
  });

  const frame = useAnimatedStyle(() => {
    const fit = fits.get()[index];
    if (active.get() === index && grows.get() && fit) {
      // The scale is left out here because the canvas applies it. Both styles must call
      // `flightFrame` with the same values, or the picture would slip inside its crop.
      const { left, top, width, height, borderRadius } = flightFrame(from.get(), fit, shown.get());
      return { left, top, width, height, borderRadius };
    }
    return { left: 0, top: 0, ...screen.get(), borderRadius: 0 };
  });

  // Always laid out at screen size and only scaled in flight, so the image isn't laid out again on
  // each frame.
  const canvas = useAnimatedStyle(() => {
    const fit = fits.get()[index];
    const flies = active.get() === index && grows.get() && fit;
    return { ...screen.get(), transform: [{ scale: flies ? flightFrame(from.get(), fit, shown.get()).scale : 1 }] };
  });

  return { pager, picture, frame, canvas };
}

/**
 * Layers take no touches, which leaves them to the gestures around the page.
 */
const styles = StyleSheet.create({
  layer: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
  frame: { position: 'absolute', overflow: 'hidden', borderCurve: 'continuous', alignItems: 'center', justifyContent: 'center' },
  // Larger than the frame that crops it.
  canvas: { flexShrink: 0 },
  middle: { alignItems: 'center', justifyContent: 'center' },
  failure: { fontSize: 14, lineHeight: 19, color: CHROME_INK },
});

/**
 * Shared by preview and full picture, so both are placed alike and the crossfade shows no jump.
 * `draggable` is off because a browser's own image dragging would compete with the viewer's.
 */
const WHOLE = {
  contentFit: 'contain',
  loading: 'eager',
  draggable: false,
  style: StyleSheet.absoluteFill,
} as const;
