import { useState } from 'react';
import { useAnimatedStyle, useDerivedValue, useSharedValue, withSpring } from 'react-native-reanimated';

import { tap } from './haptics';
import { spring } from './motion';

/** Whether a pressable is held, 0 or 1, and the handlers that say so. They stay the same for its life. */
function useHeld() {
  const held = useSharedValue(0);
  const [handlers] = useState(() => ({
    onPressIn: () => held.set(1),
    onPressOut: () => held.set(0),
  }));
  return { held, handlers };
}

interface PressOptions {
  /** The scale at full press. */
  scaleTo?: number;
  /** The opacity of the wash at full press. */
  washTo?: number;
  haptic?: boolean;
}

/**
 * The press response of a tappable thing. Spread `handlers` onto the pressable, put `scaleStyle` on what shrinks and
 * `washStyle` on an overlay, and call `tapped` before the press's own action. A long press calls
 * `handlers.onPressOut` before its action.
 */
export function usePress({ scaleTo = 0.97, washTo = 1, haptic = true }: PressOptions = {}) {
  const { held, handlers } = useHeld();
  const progress = useDerivedValue(() => withSpring(held.get(), spring.press));
  const scaleStyle = useAnimatedStyle(() => ({ transform: [{ scale: 1 - (1 - scaleTo) * progress.get() }] }));
  const washStyle = useAnimatedStyle(() => ({ opacity: progress.get() * washTo }));
  const tapped = () => {
    if (haptic) tap();
  };
  return { handlers, progress, scaleStyle, washStyle, tapped };
}

/** The wash alone, for rows and the like that neither shrink nor give a cue. */
export function usePressWash(washTo = 1) {
  const { held, handlers } = useHeld();
  const washStyle = useAnimatedStyle(() => ({ opacity: withSpring(held.get() * washTo, spring.press) }));
  return { handlers, washStyle };
}
