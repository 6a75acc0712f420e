import { makeMutable, ReduceMotion, withSpring, withTiming } from 'react-native-reanimated';

import { duration, ease, spring } from '@/foundation/motion';
import { isReducedMotion } from '@/foundation/reduced-motion';

const LEAVE_MS = 180;

/** How long a thread that gives way to a new chat stays drawn after the chat has changed, in milliseconds. */
export const OUTGOING_KEPT_MS = 650;

/** The motion of a new chat that was not pulled in: the thread sinks and fades while the new page rises. */
export function createFreshChatMotion() {
  /** From 0 to 1, as the thread leaves and as the new page arrives. */
  const leave = makeMutable(0);
  const arrive = makeMutable(1);
  return {
    leave,
    arrive,
    start() {
      // Fades stay with reduced motion.
      const fade = { easing: ease, reduceMotion: ReduceMotion.Never };
      leave.set(0);
      leave.set(withTiming(1, { ...fade, duration: LEAVE_MS }));
      arrive.set(0);
      arrive.set(isReducedMotion() ? withTiming(1, { ...fade, duration: duration.fast }) : withSpring(1, spring.glide));
    },
  };
}
