import { makeMutable, ReduceMotion, withDelay, withTiming } from 'react-native-reanimated';

import { ease } from '@/foundation/motion';

/** In milliseconds. */
const REVEAL_MS = 200;
const LONGEST_HOLD_MS = 700;

/** How far the chat is frosted while a thread that was opened gets ready, from 0 to 1. */
export const openHold = makeMutable(0);
const isHolding = makeMutable(false);

/** Frosts the chat at once, until the opened thread is ready, but not for long. */
export function holdForOpen(): void {
  'worklet';
  isHolding.set(true);
  openHold.set(1);
  openHold.set(
    withDelay(
      LONGEST_HOLD_MS,
      withTiming(0, { duration: REVEAL_MS, easing: ease }, (isFinished) => {
        'worklet';
        if (isFinished) isHolding.set(false);
      }),
      // Else there would be no hold at all with reduced motion.
      ReduceMotion.Never,
    ),
  );
}

/** Shows the opened thread. False when nothing was held. */
export function revealOpened(): boolean {
  'worklet';
  if (!isHolding.get()) return false;
  isHolding.set(false);
  openHold.set(withTiming(0, { duration: REVEAL_MS, easing: ease }));
  return true;
}
