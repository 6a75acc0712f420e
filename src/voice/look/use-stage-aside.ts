import { useEffect } from 'react';
import { cancelAnimation, useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';

import { duration, ease } from '@/foundation/motion';
import { useReducedMotion } from '@/foundation/reduced-motion';

/** How far beyond the screen's edge the bars go. */
const CLEAR = 24;

/** Takes the stage out of the way. `top` and `bottom` are how far its bars have to the screen's edges. */
export function useStageAside(aside: boolean, { top, bottom }: { top: number; bottom: number }) {
  const isReduced = useReducedMotion();
  const away = useSharedValue(aside ? 1 : 0);
  useEffect(() => {
    const goal = aside ? 1 : 0;
    const timing = { duration: aside ? duration.fast : duration.base, easing: ease };
    away.set(isReduced ? goal : withTiming(goal, timing));
    return () => cancelAnimation(away);
  }, [aside, away, isReduced]);

  const fade = useAnimatedStyle(() => ({ opacity: 1 - away.get() }));
  const bar = useAnimatedStyle(() => ({ transform: [{ translateY: -away.get() * (top + CLEAR) }] }));
  const controls = useAnimatedStyle(() => ({ transform: [{ translateY: away.get() * (bottom + CLEAR) }] }));
  return { fade, bar, controls };
}
