import { AccessibilityInfo } from 'react-native';
import { useReducedMotion as readAtStart } from 'react-native-reanimated';

import { createStore, useStore } from './store';

/** The animation engine knows the system's setting of the app's start at once; later changes come as events. */
const reducedMotion = createStore(readAtStart());

AccessibilityInfo.addEventListener('reduceMotionChanged', (isReduced) => reducedMotion.set(isReduced));

export const isReducedMotion = () => reducedMotion.get();

/** Follows the system's setting while the app runs, which the animation engine's own hook does not. */
export const useReducedMotion = () => useStore(reducedMotion);
