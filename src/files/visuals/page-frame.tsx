import { useEffect, useRef, useState } from 'react';
import { StyleSheet } from 'react-native';
import Animated, { cancelAnimation, useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';

import { useReducedMotion } from '@/foundation/reduced-motion';

import { VisualFrame, type FrameState, type TitledVisual, type VisualFrameHandle } from './visual-frame';

const FADE = { duration: 200 };

/** A frame that comes into sight once it has something to show. */
export function useViewerFrame() {
  const ref = useRef<VisualFrameHandle>(null);
  const isReduced = useReducedMotion();
  const [isVisible, setIsVisible] = useState(false);
  const opacity = useSharedValue(0);
  useEffect(() => {
    if (!isVisible) opacity.set(0);
    else opacity.set(isReduced ? 1 : withTiming(1, FADE));
    return () => cancelAnimation(opacity);
  }, [isReduced, isVisible, opacity]);
  const fade = useAnimatedStyle(() => ({ opacity: opacity.get() }));

  const onState = ({ shown, notice }: FrameState) => setIsVisible(shown || notice);
  const reload = () => {
    setIsVisible(false);
    ref.current?.reload();
  };
  return { ref, onState, reload, fade };
}

/** A visual in its full size. */
export function PageFrame({ visual }: { visual: TitledVisual }) {
  const { ref, onState, fade } = useViewerFrame();
  return (
    <Animated.View style={[styles.fill, fade]}>
      <VisualFrame ref={ref} artifact={visual} fill onState={onState} style={styles.fill} />
    </Animated.View>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
