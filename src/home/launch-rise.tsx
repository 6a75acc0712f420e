import { useEffect, useState, type ComponentProps } from 'react';
import Animated, { useAnimatedStyle, useSharedValue, withDelay, withSpring } from 'react-native-reanimated';

import { isLaunching, LAUNCH_BEAT_MS, launchPhase } from '@/app-state/launch';
import { spring, STAGGER_STEP } from '@/foundation/motion';
import { isReducedMotion } from '@/foundation/reduced-motion';

interface LaunchRiseProps extends ComponentProps<typeof Animated.View> {
  /** How far below its place it starts, in points; negative is above. */
  from: number;
  /** Its turn among the things that arrive, from 0. */
  order: number;
}

/** Lets a bar glide into its place once the splash gives way. What is first drawn after the launch stands there at once. */
export function LaunchRise({ from, order, style, ...view }: LaunchRiseProps) {
  const [rises] = useState(() => isLaunching() && !isReducedMotion());
  const offset = useSharedValue(rises ? from : 0);

  useEffect(() => {
    if (!rises) return;
    const rise = () => offset.set(withDelay(LAUNCH_BEAT_MS + order * STAGGER_STEP, withSpring(0, spring.settle)));
    if (launchPhase.get() !== 'splash') {
      rise();
      return;
    }
    const stop = launchPhase.subscribe(() => {
      stop();
      rise();
    });
    return stop;
  }, [rises, order, offset]);

  const risen = useAnimatedStyle(() => ({ transform: [{ translateY: offset.get() }] }));

  return <Animated.View pointerEvents="box-none" {...view} style={[style, risen]} />;
}
