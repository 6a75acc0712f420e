import { Gesture } from 'react-native-gesture-handler';

import { stoppedScroll } from '@/platform/stopped-scroll';

/** So far a finger moves sideways to drag a slider, and up or down to scroll the page instead. */
const SIDEWAYS = 4;
const UPRIGHT = 10;

/** Drags the thumb of a slider. */
export const slidePan = () => Gesture.Pan().activeOffsetX([-SIDEWAYS, SIDEWAYS]).failOffsetY([-UPRIGHT, UPRIGHT]);

/** Sets a slider to where it was tapped. `onTap` is a worklet. */
export const slideTap = (onTap: (x: number) => void) =>
  Gesture.Tap().onEnd(({ x }) => {
    'worklet';
    if (!stoppedScroll()) onTap(x);
  });

/**
 * How far a finger is on its way when a drag begins, which the gesture leaves out: on a busy page a whole flick can be
 * a single move. Below `slop` nothing was dragged yet.
 */
export function wayAtStart(down: number, now: number, slop: number): number {
  'worklet';
  return now - down - Math.sign(now - down) * slop;
}
