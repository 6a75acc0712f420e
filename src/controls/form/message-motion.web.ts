import { Easing, FadeIn, FadeOut, LinearTransition } from 'react-native-reanimated';

import { duration, ease } from '@/foundation/motion';

/**
 * In a browser the animation engine springs no layout, stretches what changes its size, and takes what came in by
 * keyframes of one's own out of the page's flow. So rows glide on a curve, and messages only fade.
 */
export const REFLOW = LinearTransition.duration(duration.slow).easing(ease);

export const MESSAGE_IN = FadeIn.duration(duration.base).easing(Easing.bezier(0.33, 1, 0.68, 1));

export const MESSAGE_OUT = FadeOut.duration(duration.fast).easing(Easing.bezier(0.32, 0, 0.67, 0));
