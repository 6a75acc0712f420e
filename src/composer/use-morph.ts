import { useAnimatedStyle, useDerivedValue, withSpring, withTiming } from 'react-native-reanimated';

import { duration, ease, spring } from '@/foundation/motion';

/** Lets one of several things in the same place come and go: hidden it is faint and small. */
export function useMorph(isShown: boolean, { from = 0.6 }: { from?: number } = {}) {
  const target = isShown ? 1 : 0;
  const opacity = useDerivedValue(() => withTiming(target, { duration: duration.fast, easing: ease }));
  const grown = useDerivedValue(() => withSpring(target, spring.settle));
  return useAnimatedStyle(() => ({
    opacity: opacity.get(),
    transform: [{ scale: from + (1 - from) * grown.get() }],
  }));
}
