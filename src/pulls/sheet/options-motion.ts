import { useEffect, useState } from 'react';
import { useAnimatedStyle, useDerivedValue, useSharedValue, withTiming } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import { smoothOut } from '@/foundation/motion';
import { isReducedMotion } from '@/foundation/reduced-motion';

/** The height of the dock's buttons; the options button is as wide. */
export const BUTTON = 52;
/** Between the options and the buttons. */
export const GAP = 10;
export const RADIUS = BUTTON / 2;

const UNFOLD = 320;
const FOLD = 220;

/** The frame of what lies behind the options: it grows out of the round button below them. */
export function optionsFrame(progress: number) {
  'worklet';
  const rest = 1 - progress;
  return {
    left: `${rest * 100}%` as const,
    marginLeft: -BUTTON * rest,
    top: `${rest * 100}%` as const,
    marginTop: GAP * rest,
    right: 0,
    bottom: -(BUTTON + GAP) * rest,
  };
}

/** The rows follow from the corner at the button, and come into view last. */
export function optionsRows(progress: number) {
  'worklet';
  const rest = 1 - progress;
  return {
    opacity: Math.max(0, 1 - 2.5 * rest),
    transform: [{ translateX: -RADIUS * rest }, { translateY: (GAP + RADIUS) * rest }, { scale: progress }],
  };
}

/** Opens and closes the options. They close by themselves when there are none left. */
export function useOptionsMotion(hasOptions: boolean, hasMethod: boolean) {
  const [wanted, setWanted] = useState(false);
  const open = wanted && hasOptions;
  const [isClosing, setIsClosing] = useState(false);
  const [wasOpen, setWasOpen] = useState(false);
  if (open !== wasOpen) {
    setWasOpen(open);
    setIsClosing(!open);
    if (!open) setWanted(false);
  }

  const progress = useSharedValue(0);
  useEffect(() => {
    const closed = () => setIsClosing(false);
    const time = open ? UNFOLD : FOLD;
    progress.set(
      withTiming(open ? 1 : 0, { duration: isReducedMotion() ? 0 : time, easing: smoothOut }, (finished) => {
        'worklet';
        if (finished && !open) scheduleOnRN(closed);
      }),
    );
  }, [open, progress]);

  const backdrop = useAnimatedStyle(() => ({ opacity: progress.get() }));
  const frame = useAnimatedStyle(() => optionsFrame(progress.get()));
  const rows = useAnimatedStyle(() => optionsRows(progress.get()));
  const dots = useAnimatedStyle(() => ({ opacity: 1 - progress.get() }));
  const arrow = useAnimatedStyle(() => ({
    opacity: hasMethod ? 1 : progress.get(),
    transform: [{ rotate: `${180 * progress.get()}deg` }],
  }));
  const radius = useDerivedValue(() => RADIUS);

  return {
    open,
    present: open || isClosing,
    close: () => setWanted(false),
    toggle: () => setWanted(!open),
    backdrop,
    frame,
    rows,
    dots,
    arrow,
    radius,
  };
}
