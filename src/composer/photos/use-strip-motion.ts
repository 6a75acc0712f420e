/*
 * Animates the strip's window between a small starting rectangle and its full place. One number,
 * open, drives it: frame mixes the two rectangles by it, and both styles read frame, so the window
 * and the photos inside cannot drift apart. Call place before grow, since it sets the rectangles
 * and puts open back to 0.
 */
import { useState } from 'react';
import {
  cancelAnimation,
  makeMutable,
  useAnimatedStyle,
  useDerivedValue,
  withSpring,
  withTiming,
} from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import { clamp } from '@/foundation/clamp';
import { spring } from '@/foundation/motion';
import { runOnUINow } from '@/platform/small-differences';

import { mixRect } from '../menu/card-frame';
import { SPECK } from '../menu/measures';
import { SHRINK } from '../menu/use-menu-motion';
import { NO_STRIP, STRIP_RADIUS, type StripGeometry } from './strip-geometry';

/** Of the growth: when the photos fade in. */
const PHOTOS_IN_FROM = 0.1;
/**
 * At open = 0.3 the photos have an opacity of (0.3 - 0.1) / 0.45, about 0.44.
 */
const PHOTOS_IN_BY = 0.55;

function createMotion() {
  const geometry = makeMutable(NO_STRIP);
  /** From the speck to the strip. */
  const open = makeMutable(0);
  const moves = {
    place(next: StripGeometry) {
      // Both values change in one worklet, so that no frame mixes the new rectangles with the old
      // progress.
      runOnUINow((placed: StripGeometry) => {
        'worklet';
        geometry.set(placed);
        open.set(0);
      }, next);
    },
    grow: () => open.set(withSpring(1, spring.pop)),
    /** Never calls back when it gives way to another opening. */
    shut(onGone: () => void) {
      open.set(
        withTiming(0, SHRINK, (isDone) => {
          'worklet';
          // The animation ends on the UI thread, so the callback is sent back to the JavaScript
          // thread. A cancelled or replaced animation has isDone false.
          if (isDone) scheduleOnRN(onGone);
        }),
      );
    },
    stop: () => cancelAnimation(open),
  };
  return { geometry, open, moves };
}

export type StripMoves = ReturnType<typeof createMotion>['moves'];

/** A rounded window that grows around the row of photos, which itself stands still on the screen. */
export function useStripMotion() {
  // Made once, so the shared values and moves stay the same over all renders.
  const [{ geometry, open, moves }] = useState(createMotion);
  const frame = useDerivedValue(() => {
    const { origin, strip } = geometry.get();
    // Below 0 the mix would run past the origin; above 1 it may overshoot the strip.
    const grown = mixRect(origin, strip, Math.max(0, open.get()));
    return { ...grown, width: Math.max(SPECK, grown.width), height: Math.max(SPECK, grown.height) };
  });
  const clipStyle = useAnimatedStyle(() => {
    const { x, y, width, height } = frame.get();
    return { left: x, top: y, width, height, borderRadius: Math.min(STRIP_RADIUS, width / 2, height / 2) };
  });
  // Undoes the window's own shift: with the strip at x = 12 and the window at 30, the photos move
  // by -18 and stay at 12.
  const stageStyle = useAnimatedStyle(() => {
    const { strip } = geometry.get();
    const { x, y } = frame.get();
    return {
      opacity: clamp((clamp(open.get()) - PHOTOS_IN_FROM) / (PHOTOS_IN_BY - PHOTOS_IN_FROM)),
      transform: [{ translateX: strip.x - x }, { translateY: strip.y - y }],
    };
  });
  return { clipStyle, stageStyle, moves };
}
