/*
 * Drives an opacity pulse from one shared value: the effect picks its animation whenever the
 * switch, the page's visibility or the dimmest opacity changes, and the returned style follows
 * that value.
 */
import { useEffect } from 'react';
import {
  cancelAnimation,
  Easing,
  useAnimatedStyle,
  useSharedValue,
  withRepeat,
  withTiming,
} from 'react-native-reanimated';

import { duration } from '@/foundation/motion';
import { usePageShown } from '@/foundation/visibility';

const HALF_PULSE = { duration: 900, easing: Easing.inOut(Easing.quad) };

/** Fades something to the dimmest opacity and back without end, while its page is shown. */
export function usePulse(isOn: boolean, dimmest: number) {
  const opacity = useSharedValue(1);
  const isShown = usePageShown();

  useEffect(() => {
    if (!isOn) {
      opacity.set(withTiming(1, { duration: duration.fast }));
    } else if (isShown) {
      // Repeats without end and plays each second pass backwards, so a full cycle takes 1800 ms.
      opacity.set(withRepeat(withTiming(dimmest, HALF_PULSE), -1, true));
    } else {
      opacity.set(1);
    }
    return () => cancelAnimation(opacity);
  }, [isOn, isShown, dimmest, opacity]);

  return useAnimatedStyle(() => ({ opacity: opacity.get() }));
}
