import { useCallback, useEffect, useRef, useState } from 'react';
import { PixelRatio } from 'react-native';
import {
  useFrameCallback,
  useSharedValue,
  type FrameCallback,
  type FrameInfo,
  type SharedValue,
} from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import { useReducedMotion } from '@/foundation/reduced-motion';

import { advance, clockIn, headFor, holdingDots, isSettled, startState, type Mode } from './engine';
import { blurGrain, drawFrame, type Frame } from './frame';

interface MarkMotion {
  /** What the mark shows before any frame has passed. */
  first: Frame;
  frame: SharedValue<Frame>;
}

/** Moves the mark frame by frame on the UI thread, and only while there is something to move. */
export function useMarkMotion(mode: Mode, size: number, isPaused: boolean): MarkMotion {
  // The compiler would drop the callbacks' memory, and a new `step` would be registered with each drawing.
  'use no memo';
  const calm = useReducedMotion();
  const [{ grain, state: startedAs, frame: first }] = useState(() => {
    const grain = blurGrain(size * PixelRatio.get());
    const state = startState(mode);
    return { grain, state, frame: drawFrame(state, 0, calm, grain) };
  });
  const state = useSharedValue(startedAs);
  const frame = useSharedValue(first);
  const isHeld = useSharedValue(false);
  const settledTurn = useSharedValue(-1);

  /** What the mark was last asked for. Each wish has a number, so that news of an older one are known as such. */
  const lastWish = useRef({ mode, calm, turn: 0 });
  const wish = useSharedValue({ mode, calm, turn: 0 });
  const isMoving = useRef(mode === 'dots' && !calm);
  const stepping = useRef<FrameCallback>(null);

  const rest = useCallback((turn: number) => {
    if (turn !== lastWish.current.turn) return;
    isMoving.current = false;
    stepping.current?.setActive(false);
  }, []);

  const step = useCallback(
    ({ timestamp: now }: FrameInfo) => {
      'worklet';
      const wanted = wish.get();
      const before = state.get();
      const next = advance(headFor(clockIn(before, now), wanted.mode, now, wanted.calm), now);
      if (next !== before) state.set(next);

      const isStill = holdingDots(next, now);
      const wasHeld = isHeld.get();
      if (!isStill || !wasHeld) frame.set(drawFrame(next, now, wanted.calm, grain));
      if (isStill !== wasHeld) isHeld.set(isStill);

      if (isSettled(next, wanted.calm) && settledTurn.get() !== wanted.turn) {
        settledTurn.set(wanted.turn);
        scheduleOnRN(rest, wanted.turn);
      }
    },
    [frame, grain, isHeld, rest, settledTurn, state, wish],
  );
  const frames = useFrameCallback(step, false);

  useEffect(() => {
    stepping.current = frames;
    const last = lastWish.current;
    if (mode !== last.mode || calm !== last.calm) {
      lastWish.current = { mode, calm, turn: last.turn + 1 };
      wish.set(lastWish.current);
      isMoving.current = true;
    }
    frames.setActive(isMoving.current && !isPaused);
  }, [calm, frames, isPaused, mode, wish]);

  return { first, frame };
}
