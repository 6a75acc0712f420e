import { useEffect, useLayoutEffect, useRef } from 'react';
import { StyleSheet, type View } from 'react-native';
import Animated, { Easing, useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';

import { DialogLayer } from './page/dialog-layer';
import { seeOff } from './page/see-off';
import type * as phone from './player-layer';
import { useSteadyCallback } from './steady-callback';

const SLIDE = { duration: 360, easing: Easing.bezier(0.32, 0.72, 0, 1) };

export const PlayerLayer = (({ children, onShow, onBack }) => {
  const below = useSharedValue(1);
  const stage = useRef<View>(null);
  const shown = useSteadyCallback(onShow);
  useEffect(() => {
    below.set(withTiming(0, SLIDE));
    const timer = setTimeout(() => shown(), SLIDE.duration);
    return () => clearTimeout(timer);
  }, [below, shown]);
  useLayoutEffect(() => {
    const drawn = stage.current as unknown as HTMLElement;
    return () => seeOff(drawn);
  }, []);
  const sliding = useAnimatedStyle(() => ({ transform: [{ translateY: `${100 * below.get()}%` }] }));
  return (
    <DialogLayer onBack={onBack}>
      <Animated.View ref={stage} style={[styles.stage, sliding]}>{children}</Animated.View>
    </DialogLayer>
  );
}) satisfies typeof phone.PlayerLayer;

const styles = StyleSheet.create({ stage: { ...StyleSheet.absoluteFill, backgroundColor: '#000000' } });
