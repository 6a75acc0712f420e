import { useEffect } from 'react';
import { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';

import { COVER_FADE_MS } from '@/controls/card-header';
import { easeOut } from '@/foundation/motion';
import { useReducedMotion } from '@/foundation/reduced-motion';

/** The style of what lies over something that is being made, and fades away once that is there. */
export function useLeavingCover(leaving: boolean) {
  const isReduced = useReducedMotion();
  const shown = useSharedValue(1);
  useEffect(() => {
    if (leaving) shown.set(withTiming(0, { duration: isReduced ? 0 : COVER_FADE_MS, easing: easeOut }));
  }, [isReduced, leaving, shown]);
  return useAnimatedStyle(() => ({ opacity: shown.get() }));
}
