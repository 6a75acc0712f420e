import { withDelay, withTiming, type EntryAnimationsValues } from 'react-native-reanimated';

import { smoothOut } from '@/foundation/motion';

import { WINDOW_IN_DELAY_MS, WINDOW_IN_MS, WINDOW_IN_RISE } from './peeks/timings';

const TIMING = { duration: WINDOW_IN_MS, easing: smoothOut };

/** The entrance of what a card's window shows in the end. */
export const windowIn = (_target: EntryAnimationsValues) => {
  'worklet';
  return {
    initialValues: { opacity: 0, transform: [{ translateY: WINDOW_IN_RISE }] },
    animations: {
      opacity: withDelay(WINDOW_IN_DELAY_MS, withTiming(1, TIMING)),
      transform: [{ translateY: withDelay(WINDOW_IN_DELAY_MS, withTiming(0, TIMING)) }],
    },
  };
};
