import { useEffect, useLayoutEffect, useRef } from 'react';
import {
  cancelAnimation,
  Easing,
  useDerivedValue,
  useFrameCallback,
  useSharedValue,
  withTiming,
  type FrameCallback,
  type SharedValue,
} from 'react-native-reanimated';
import { scheduleOnRN, scheduleOnUI } from 'react-native-worklets';

import { clamp } from '@/foundation/clamp';
import { followStep } from '@/foundation/follow-step';
import { useReducedMotion } from '@/foundation/reduced-motion';

import { PAD_TOP, ROW } from '../peeks/measures';
import { DRIFT_MS } from '../peeks/timings';

/** So that a stall doesn't throw the strip. */
const LONGEST_FRAME_MS = 100;
const USUAL_FRAME_MS = 16;
/** Of the spring that the strip follows, per second. */
const ROLL_OMEGA = 5;
/** In points per second: below it the strip counts as resting. */
const REST_SPEED = 30;
const DRIFT_MIN = 8;
const DRIFT_MAX = 72;
const DRIFT_LEAN = 3;
const FROM_REST = Easing.bezier(0.4, 0, 0.2, 1);
const IN_MOTION = Easing.bezier(0.25, 0.75, 0.4, 1);

/** How far the strip coasts when it leaves at this speed. */
export const driftOf = (speed: number) => {
  'worklet';
  return speed < REST_SPEED ? DRIFT_MIN : clamp((speed * DRIFT_MS) / 1000 / DRIFT_LEAN, DRIFT_MIN, DRIFT_MAX);
};

interface Roll {
  total: number;
  start: number;
  visible: number;
  running: boolean;
  leaving: boolean;
}

/** The offset of a strip of rows that glides up so that the newest row stands at the window's foot. */
export function useRollScroll({ total, start, visible, running, leaving }: Roll): SharedValue<number> {
  const isReduced = useReducedMotion();
  const at = useSharedValue(start * ROW);
  const speed = useSharedValue(0);
  const end = useSharedValue(total * ROW);
  const moving = useSharedValue(false);
  const stepping = useRef<FrameCallback>(null);

  const rest = () => {
    // A new row may have come since the strip arrived.
    if (!moving.get()) stepping.current?.setActive(false);
  };

  const frames = useFrameCallback(({ timeSincePreviousFrame }) => {
    if (!moving.get()) return;
    const elapsed = Math.min(timeSincePreviousFrame ?? USUAL_FRAME_MS, LONGEST_FRAME_MS);
    const next = followStep({ at: at.get(), speed: speed.get() }, end.get(), elapsed / 1000, ROLL_OMEGA);
    at.set(next ? next.at : end.get());
    speed.set(next ? next.speed : 0);
    if (next) return;
    moving.set(false);
    scheduleOnRN(rest);
  }, false);

  useLayoutEffect(() => {
    stepping.current = frames;
    return () => {
      frames.setActive(false);
      cancelAnimation(at);
    };
  }, [at, frames]);

  useEffect(() => {
    if (leaving) return;
    scheduleOnUI(() => {
      'worklet';
      if (at.get() < start * ROW) at.set(start * ROW);
      end.set(total * ROW);
      if (isReduced) {
        at.set(end.get());
        speed.set(0);
      }
      moving.set(at.get() !== end.get());
    });
    const isFollowing = running && !isReduced;
    frames.setActive(isFollowing);
  }, [at, end, frames, isReduced, leaving, moving, running, speed, start, total, visible]);

  useEffect(() => {
    if (!leaving) return;
    frames.setActive(false);
    scheduleOnUI(() => {
      'worklet';
      moving.set(false);
      const last = speed.get();
      speed.set(0);
      if (isReduced) return;
      const easing = last < REST_SPEED ? FROM_REST : IN_MOTION;
      at.set(withTiming(at.get() + driftOf(last), { duration: DRIFT_MS, easing }));
    });
  }, [at, frames, isReduced, leaving, moving, speed]);

  return useDerivedValue(() => PAD_TOP + visible * ROW - at.get());
}
