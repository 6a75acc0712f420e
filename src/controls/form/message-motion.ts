import { Easing, Keyframe, LinearTransition } from 'react-native-reanimated';

import { duration, spring } from '@/foundation/motion';

/** For the rows of a form: they glide when one of them comes, goes or changes its height. */
export const REFLOW = LinearTransition.springify()
  .damping(spring.morph.damping)
  .stiffness(spring.morph.stiffness)
  .mass(spring.morph.mass);

/** How a message comes into a form and leaves it. */
export const MESSAGE_IN = new Keyframe({
  0: { opacity: 0, transform: [{ translateY: -4 }] },
  100: { opacity: 1, transform: [{ translateY: 0 }], easing: Easing.out(Easing.cubic) },
}).duration(duration.base);

export const MESSAGE_OUT = new Keyframe({
  0: { opacity: 1 },
  100: { opacity: 0, easing: Easing.in(Easing.cubic) },
}).duration(duration.fast);
