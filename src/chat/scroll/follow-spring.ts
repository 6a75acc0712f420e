import { useLayoutEffect, useRef, useState } from 'react';
import {
  scrollTo,
  useFrameCallback,
  useSharedValue,
  type AnimatedRef,
  type FrameCallback,
  type SharedValue,
} from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import type { ChatScrollHandle } from '@/platform/chat-scroll-view';

/** The spring's natural rate, per second. */
export const FOLLOW_OMEGA = 10;
/** A longer frame is stepped as one of this length, so that a stall does not throw the view far. */
const LONGEST_FRAME_MS = 64;
const USUAL_FRAME_MS = 16;
const ARRIVED_PX = 0.5;
/** In points per second. */
const ARRIVED_SPEED = 8;

export interface SpringState {
  at: number;
  /** In points per second. */
  speed: number;
}

/**
 * The exact step of a critically damped spring, the same whatever the length of the frame. Gives null when the spring
 * has arrived.
 */
export function followStep({ at, speed }: SpringState, end: number, seconds: number, rate: number): SpringState | null {
  'worklet';
  const distance = at - end;
  const decay = Math.exp(-rate * seconds);
  const lean = (speed + rate * distance) * seconds;
  let nextDistance = (distance + lean) * decay;
  let nextSpeed = (speed - rate * lean) * decay;
  if (distance * nextDistance < 0) {
    nextDistance = 0;
    nextSpeed = 0;
  }
  if (!Number.isFinite(nextDistance) || !Number.isFinite(nextSpeed)) return null;
  if (Math.abs(nextDistance) < ARRIVED_PX && Math.abs(nextSpeed) < ARRIVED_SPEED) return null;
  return { at: end + nextDistance, speed: nextSpeed };
}

export interface Follow {
  /** Moves the view to an offset, or bends the motion under way towards it. */
  chase(y: number): void;
  /** Stops where it is. */
  stop(): void;
  /** Becomes true with the first frame of a chase. */
  chasing(): boolean;
}

/** Chases an offset of a scroll view frame by frame, without ever passing it. */
export function useFollow(view: AnimatedRef<ChatScrollHandle>, offset: SharedValue<number>): Follow {
  const target = useSharedValue<number | null>(null);
  const at = useSharedValue(0);
  const speed = useSharedValue(0);
  const running = useSharedValue(false);
  const stepping = useRef<FrameCallback>(null);

  const rest = () => {
    // A new chase may have begun since the spring arrived.
    if (target.get() === null) stepping.current?.setActive(false);
  };

  const frames = useFrameCallback(({ timeSincePreviousFrame }) => {
    const end = target.get();
    if (end === null) return;
    if (!running.get()) {
      at.set(offset.get());
      speed.set(0);
      running.set(true);
    }
    const elapsed = Math.min(timeSincePreviousFrame ?? USUAL_FRAME_MS, LONGEST_FRAME_MS);
    const next = followStep({ at: at.get(), speed: speed.get() }, end, elapsed / 1000, FOLLOW_OMEGA);
    scrollTo(view, 0, next ? next.at : end, false);
    if (next) {
      at.set(next.at);
      speed.set(next.speed);
    } else {
      target.set(null);
      running.set(false);
      scheduleOnRN(rest);
    }
  }, false);

  useLayoutEffect(() => {
    stepping.current = frames;
    return () => frames.setActive(false);
  }, [frames]);

  const [follow] = useState<Follow>(() => ({
    chase(y) {
      if (!Number.isFinite(y)) return;
      target.set(y);
      stepping.current?.setActive(true);
    },
    stop() {
      target.set(null);
      running.set(false);
      stepping.current?.setActive(false);
    },
    chasing: () => running.get(),
  }));
  return follow;
}
