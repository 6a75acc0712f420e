import { Keyframe } from 'react-native-reanimated';

import { smoothOut } from '@/foundation/motion';

import { WINDOW_IN_DELAY_MS, WINDOW_IN_MS, WINDOW_IN_RISE } from './peeks/timings';

/** A browser's entering motions are keyframes. */
export const windowIn = new Keyframe({
  0: { opacity: 0, transform: [{ translateY: WINDOW_IN_RISE }] },
  100: { opacity: 1, transform: [{ translateY: 0 }], easing: smoothOut },
})
  .duration(WINDOW_IN_MS)
  .delay(WINDOW_IN_DELAY_MS);
