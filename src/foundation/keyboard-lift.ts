import { useLayoutEffect } from 'react';
import { makeMutable } from 'react-native-reanimated';
import { scheduleOnUI } from 'react-native-worklets';

import { useKeyboard, useKeyboardMoves } from '@/platform/keyboard';

import { useReducedMotion } from './reduced-motion';

/** `height` is minus the keyboard's height, so that it can be used as an offset upwards; `progress` runs from 0 to 1. */
const lift = { height: makeMutable(0), progress: makeMutable(0) };

/** The keyboard, as everything that keeps out of its way follows it. */
export const useKeyboardLift = () => lift;

interface KeyboardStep {
  height: number;
  progress: number;
}

function follow({ height, progress }: KeyboardStep) {
  'worklet';
  lift.height.set(-height);
  lift.progress.set(progress);
}

/** Moves the lift. Mounted once, with the home screen. With reduced motion the lift jumps to where the keyboard goes. */
export function useKeyboardLiftSource() {
  const { height, progress } = useKeyboard();
  const isReduced = useReducedMotion();

  useKeyboardMoves(
    {
      onStart(step) {
        'worklet';
        if (isReduced) follow(step);
      },
      onMove(step) {
        'worklet';
        if (!isReduced) follow(step);
      },
      onInteractive(step) {
        'worklet';
        follow(step);
      },
      onEnd(step) {
        'worklet';
        follow(step);
      },
    },
    [isReduced],
  );

  // Once its moves are heard, and in one step on the UI thread: a height that was read before could arrive after the last move.
  useLayoutEffect(
    () =>
      scheduleOnUI(() => {
        'worklet';
        lift.height.set(height.get());
        lift.progress.set(progress.get());
      }),
    [height, progress],
  );
}
