import { useEffect, useState } from 'react';
import {
  cancelAnimation,
  scrollTo,
  useAnimatedReaction,
  useDerivedValue,
  useSharedValue,
  withTiming,
  type AnimatedRef,
  type SharedValue,
} from 'react-native-reanimated';
import { scheduleOnRN, scheduleOnUI } from 'react-native-worklets';

import { flightsUnclaimed, SEND_FLIGHT } from '@/flights/flights';
import type { ChatScrollHandle } from '@/platform/chat-scroll-view';

/** A start that leaves it to the glide to begin wherever the view is by then. */
export const FROM_HERE = Number.NaN;

export interface ScrollDrive {
  /** True while the view glides or a flight waits for it: the keyboard must move nothing then. */
  freeze: SharedValue<boolean>;
  /** Glides from one offset to another. The rider, if any, runs from 0 to 1 in step. */
  begin(start: number, end: number, rider: SharedValue<number> | null): void;
  /** The row that the view glides to has moved within the content: the way there moves with it. */
  shift(by: number): void;
  /** Ends a glide where it is. A rider runs on. */
  release(): void;
}

/** Glides a scroll view to a message that was sent. `onSettled` hears of the end of each glide that is not replaced, and whether it came there. */
export function useScrollDrive(
  view: AnimatedRef<ChatScrollHandle>,
  offset: SharedValue<number>,
  onSettled: (isThere: boolean) => void,
): ScrollDrive {
  const progress = useSharedValue(1);
  const from = useSharedValue(0);
  const to = useSharedValue(0);
  const driving = useSharedValue(false);
  const freeze = useDerivedValue(() => driving.get() || flightsUnclaimed.get() > 0);

  useAnimatedReaction(
    () => (driving.get() ? from.get() + (to.get() - from.get()) * progress.get() : null),
    (y, previous) => {
      if (y !== null && y !== previous) scrollTo(view, 0, y, false);
    },
  );

  useEffect(() => () => cancelAnimation(progress), [progress]);

  const [drive] = useState<ScrollDrive>(() => ({
    freeze,
    begin(start, end, rider) {
      scheduleOnUI(() => {
        from.set(Number.isFinite(start) ? start : offset.get());
        to.set(end);
        driving.set(true);
        progress.set(0);
        progress.set(
          withTiming(1, SEND_FLIGHT, (finished) => {
            if (!finished) return;
            // The reaction above no longer sees the last step.
            scrollTo(view, 0, to.get(), false);
            driving.set(false);
            scheduleOnRN(onSettled, true);
          }),
        );
        if (!rider) return;
        rider.set(0);
        rider.set(withTiming(1, SEND_FLIGHT));
      });
    },
    shift(by) {
      scheduleOnUI(() => {
        from.set(from.get() + by);
        to.set(to.get() + by);
      });
    },
    release() {
      scheduleOnUI(() => {
        if (!driving.get()) return;
        cancelAnimation(progress);
        driving.set(false);
        scheduleOnRN(onSettled, false);
      });
    },
  }));
  return drive;
}
