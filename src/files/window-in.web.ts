import { FadeIn } from 'react-native-reanimated';

import { smoothOut } from '@/foundation/motion';

import { WINDOW_IN_DELAY_MS, WINDOW_IN_MS } from './peeks/timings';

/**
 * Browsers only fade. With a motion of our own, the animation engine would pin the face to where it stood when it came,
 * while the card still grows.
 */
export const windowIn = FadeIn.duration(WINDOW_IN_MS).delay(WINDOW_IN_DELAY_MS).easing(smoothOut);
