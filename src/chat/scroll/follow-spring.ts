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

import { followStep } from '@/foundation/follow-step';
import type { ChatScrollHandle } from '@/platform/chat-scroll-view';

/** The spring's natural rate, per second. */
export const FOLLOW_OMEGA = 10;
/** A longer frame is stepped as one of this length, so that a stall does not throw the view far. */
const LONGEST_FRAME_MS = 64;
const USUAL_FRAME_MS = 16;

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
