import { useEffect } from 'react';
import { Easing, ReduceMotion, useSharedValue, withRepeat, withTiming } from 'react-native-reanimated';

import { clamp } from '@/foundation/clamp';
import { useReducedMotion } from '@/foundation/reduced-motion';
import { useMotionVisible } from '@/foundation/visibility';

const SWEEP_MS = 1440;
/** The stillness before each sweep, and again after it. */
const PAUSE_MS = 405;
export const SHINE_MS = PAUSE_MS + SWEEP_MS + PAUSE_MS;

const glide = Easing.bezierFn(0.25, 0.1, 0.25, 1);

/** How far a sweep has come after a part of the loop: the pauses belong to the curve, so one timing runs it all. */
export function shineAt(part: number) {
  'worklet';
  return glide(clamp((part * SHINE_MS - PAUSE_MS) / SWEEP_MS));
}

/**
 * The one rhythm of all that marks work in progress: 0 to 1, again and again, while it can be seen. It rests at 0.
 * Nothing is drawn anew by it; animated styles follow the value on the UI thread.
 */
export function useShineProgress(moving = true) {
  const progress = useSharedValue(0);
  const isVisible = useMotionVisible();
  const isReduced = useReducedMotion();
  const runs = moving && isVisible && !isReduced;

  useEffect(() => {
    if (!runs) return;
    // The animation engine may not know yet that motion is no longer reduced.
    const sweep = withTiming(1, { duration: SHINE_MS, easing: shineAt, reduceMotion: ReduceMotion.Never });
    progress.set(withRepeat(sweep, -1, false, undefined, ReduceMotion.Never));
    return () => progress.set(0);
  }, [progress, runs]);

  return progress;
}
