import { useEffect, useLayoutEffect, useRef } from 'react';
import { StyleSheet, type View } from 'react-native';
import Animated, { Easing, useAnimatedStyle, useReducedMotion, useSharedValue, withTiming } from 'react-native-reanimated';

import type * as phone from './full-page';
import { DialogLayer } from './page/dialog-layer';
import { seeOff } from './page/see-off';
import { useSteadyCallback } from './steady-callback';

const SLIDE = { duration: 420, easing: Easing.bezier(0.32, 0.72, 0, 1) };

export const FullPage = (({ children, onBack, onShow }) => {
  const isReduced = useReducedMotion();
  /** How much of the page is below the window, from 0 to 1. */
  const below = useSharedValue(isReduced ? 0 : 1);
  const page = useRef<View>(null);
  const arrived = useSteadyCallback(onShow);
  useEffect(() => {
    below.set(withTiming(0, SLIDE));
    const timer = setTimeout(() => arrived(), SLIDE.duration);
    return () => clearTimeout(timer);
  }, [arrived, below]);
  useLayoutEffect(() => {
    const drawn = page.current as unknown as HTMLElement;
    return () => seeOff(drawn);
  }, []);
  const sliding = useAnimatedStyle(() => ({ transform: [{ translateY: `${100 * below.get()}%` }] }));
  return (
    <DialogLayer onBack={onBack} isPage>
      <Animated.View ref={page} style={[StyleSheet.absoluteFill, sliding]}>{children}</Animated.View>
    </DialogLayer>
  );
}) satisfies typeof phone.FullPage;

export const afterFullPage = ((act) => act()) satisfies typeof phone.afterFullPage;
