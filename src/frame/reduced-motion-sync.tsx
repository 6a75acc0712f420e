import { ReducedMotionConfig, ReduceMotion, useReducedMotion as useWishAtStart } from 'react-native-reanimated';

import { useReducedMotion } from '@/foundation/reduced-motion';

/** The animation engine asks the system only once whether to reduce motion. This tells it of a change of mind. */
export function ReducedMotionSync() {
  const isReduced = useReducedMotion();
  const wasReduced = useWishAtStart();
  if (isReduced === wasReduced) return null;
  return <ReducedMotionConfig mode={isReduced ? ReduceMotion.Always : ReduceMotion.Never} />;
}
