import {
  withDelay,
  withSpring,
  withTiming,
  type EntryAnimationsValues,
  type EntryOrExitLayoutType,
} from 'react-native-reanimated';

import { duration, spring } from '@/foundation/motion';

/** Where the pop begins, and how long it fades in. */
const POP_FROM = 0.5;
const FADE_MS = duration.fast;

/** An entering motion for small things: after `delay` milliseconds they fade in and spring to their size. */
export const popIn = (delay = 0): EntryOrExitLayoutType => {
  return (_target: EntryAnimationsValues) => {
    'worklet';
    return {
      initialValues: { opacity: 0, transform: [{ scale: POP_FROM }] },
      animations: {
        opacity: withDelay(delay, withTiming(1, { duration: FADE_MS })),
        transform: [{ scale: withDelay(delay, withSpring(1, spring.pop)) }],
      },
    };
  };
};

export const POP_IN = popIn();
