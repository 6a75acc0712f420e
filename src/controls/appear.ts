import { useEffect } from 'react';
import { useSharedValue, withDelay, withTiming } from 'react-native-reanimated';

const FADE_MS = 200;

/** The delay per place before a control in a row of them fades in. */
const PILL_STEP = 45;

/**
 * How much of a control is there, from 0 to 1. It is drawn first without motion and then fades in and out. In a row
 * of controls that are shown together, each waits for the ones before it; they go all at once.
 */
export function useAppearing(isShown: boolean, order = 0) {
  const appearing = useSharedValue(isShown ? 1 : 0);
  useEffect(() => {
    const fade = withTiming(isShown ? 1 : 0, { duration: FADE_MS });
    appearing.set(isShown && order > 0 ? withDelay(order * PILL_STEP, fade) : fade);
  }, [appearing, isShown, order]);
  return appearing;
}
