/*
 * Shows one picture of a reply from the time it is being painted until it is there or lost.
 * `usePainting` tells which stage it is in and supplies the props that join the picture to the
 * cover above it. The frame takes its shape from the best ratio known so far and eases into a
 * better one. A stop button lies over the frame while the painting is awaited.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';

import { smoothOut } from '@/foundation/motion';
import { useReducedMotion } from '@/foundation/reduced-motion';
import { useColors } from '@/foundation/theme/theme';

import { usePictureSize } from '../message-measures';
import type { ViewerOrigin } from '../picture-viewer';
import { rememberedRatio } from '../remembered-pictures';
import { useFrameRatio } from './frame-shape';
import { LostPicture } from './lost-picture';
import { PaintFocus } from './paint-focus';
import { PaintStop } from './paint-stop';
import { PaintingCover } from './painting-cover';
import { usePainting } from './use-painting';

interface Props {
  /** Nothing while the picture is being painted. */
  src?: string;
  label: string;
  /** Asks for the painting to stop. Comes true when it will. */
  onStop?: () => Promise<boolean>;
  onOpen?: (origin: ViewerOrigin) => void;
}

const PAINT_WIDTH = 320;
const RADIUS = 14;
const LOST_SIDE = 160;
const STOP_INSET = 8;
/** A picture that comes at once needs no way to stop it. */
const STOP_DELAY_MS = 180;
const ARRIVE = { duration: 320, easing: smoothOut };
const ARRIVE_FROM = 0.96;

/** A picture of a reply, which comes into being before one's eyes. */
export function PaintedImage({ src, label, onStop, onOpen }: Props) {
  const { surface } = useColors();
  const painting = usePainting(src);
  const { isWaiting, wasPainted, hasFailed } = painting;
  const frame = useFrameRatio(useRatio(src, painting));
  const arrival = useArrival(isWaiting);
  const isStopReady = useStopReady(isWaiting);

  const [isStopping, setIsStopping] = useState(false);
  // Set while rendering, so the flag is cleared before anything is drawn with it once the wait is
  // over. The check on `isStopping` keeps this from looping.
  if (!isWaiting && isStopping) setIsStopping(false);
  // A second press is ignored while the first is pending. If the answer is true the flag stays
  // until the wait ends; if it is false, or there is no `onStop`, the button comes back.
  const stop = async () => {
    if (isStopping) return;
    setIsStopping(true);
    if (!(await onStop?.())) setIsStopping(false);
  };

  // Has to come after the hooks above, since a picture can fail on a later render and the hooks
  // must still run in the same order.
  if (hasFailed) return <LostPicture style={styles.lost} />;
  return (
    <View style={styles.place}>
      <Animated.View style={[styles.frame, { backgroundColor: surface }, frame, arrival]}>
        {src !== undefined && (
          <PaintFocus
            key={src}
            src={src}
            label={label}
            {...painting.focus}
            onOpen={onOpen && ((origin) => onOpen({ ...origin, radius: RADIUS }))}
          />
        )}
        <PaintingCover
          painting={painting.isCovered}
          stopping={isWaiting && isStopping}
          radius={RADIUS}
          {...painting.cover}
        />
      </Animated.View>
      {wasPainted && onStop && (
        <View style={styles.stop}>
          <PaintStop shown={isWaiting && !isStopping && isStopReady} onPress={() => void stop()} />
        </View>
      )}
    </View>
  );
}

/**
 * Takes the first answer that applies: a square without an address, then the ratio of the
 * painting, then the measured size, then a remembered ratio, then a square again. A size of 1536
 * by 1024 gives 1.5. The measured size is passed over for a picture that was painted here.
 */
function useRatio(src: string | undefined, { wasPainted, ratio }: ReturnType<typeof usePainting>): number {
  const size = usePictureSize(src);
  if (src === undefined) return 1;
  if (ratio !== undefined) return ratio;
  if (!wasPainted && size) return size.width / size.height;
  return rememberedRatio(src) ?? 1;
}

function useArrival(isWaiting: boolean) {
  const isReduced = useReducedMotion();
  // Fixed on the first render, so a picture that was there from the start never fades in, and one
  // that fades in isn't cut short when the wait ends.
  const [arrives] = useState(isWaiting && !isReduced);
  const here = useSharedValue(arrives ? 0 : 1);
  useEffect(() => {
    if (arrives) here.set(withTiming(1, ARRIVE));
  }, [arrives, here]);
  // Halfway through, the opacity is 0.5 and the scale 0.98.
  return useAnimatedStyle(() => ({
    opacity: here.get(),
    transform: [{ scale: ARRIVE_FROM + (1 - ARRIVE_FROM) * here.get() }],
  }));
}

/**
 * Ready at once if nothing is awaited at first or motion is reduced, otherwise after the delay. It
 * never goes back to false, so the caller must also check that the wait is still on.
 */
function useStopReady(isWaiting: boolean) {
  const isReduced = useReducedMotion();
  const [isReady, setIsReady] = useState(!isWaiting || isReduced);
  useEffect(() => {
    if (isReady) return;
    const timer = setTimeout(() => setIsReady(true), STOP_DELAY_MS);
    return () => clearTimeout(timer);
  }, [isReady]);
  return isReady;
}

const styles = StyleSheet.create({
  place: { width: '100%', maxWidth: PAINT_WIDTH },
  frame: { width: '100%', borderRadius: RADIUS, borderCurve: 'continuous', overflow: 'hidden' },
  lost: { width: LOST_SIDE, height: LOST_SIDE, borderRadius: RADIUS },
  stop: { position: 'absolute', top: STOP_INSET, right: STOP_INSET, pointerEvents: 'box-none' },
});
