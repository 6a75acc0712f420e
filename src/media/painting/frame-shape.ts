import { useEffect } from 'react';
import { cancelAnimation, useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';

import { smoothOut } from '@/foundation/motion';
import { useReducedMotion } from '@/foundation/reduced-motion';

/** How long the frame of a picture takes to change its shape, and whatever else moves along. */
export const MORPH = { duration: 500, easing: smoothOut };

/** A shape, width by height, that eases into each new one. Without one it stays as it is. */
function useMorphing(shape: number | null) {
  const isReduced = useReducedMotion();
  const value = useSharedValue(shape ?? 1);
  useEffect(() => {
    if (shape === null || shape === value.get()) return;
    value.set(isReduced ? shape : withTiming(shape, MORPH));
  }, [isReduced, shape, value]);
  useEffect(() => () => cancelAnimation(value), [value]);
  return value;
}

/** The style of a frame that is as wide as its place. */
export function useFrameRatio(ratio: number) {
  const shape = useMorphing(ratio);
  return useAnimatedStyle(() => ({ aspectRatio: shape.get() }));
}

/** The style of the largest frame of a shape in a box, or of one that fills it. */
export function useFittedFrame(shape: number | null, boxWidth: number, boxHeight: number) {
  const morphing = useMorphing(shape);
  const fills = shape === null;
  return useAnimatedStyle(() => {
    if (fills) return { width: boxWidth, height: boxHeight };
    const width = Math.min(boxWidth, boxHeight * morphing.get());
    return { width, height: width / morphing.get() };
  });
}

/** The height that a picture of a shape takes in a box. */
export const fittedHeight = (shape: number, boxWidth: number, boxHeight: number) => Math.min(boxHeight, boxWidth / shape);
