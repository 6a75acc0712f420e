import { useEffect, useRef } from 'react';
import { StyleSheet } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, type SharedValue } from 'react-native-reanimated';

import { ROW } from '@/files/list-metrics';
import { withAlpha } from '@/foundation/theme/palettes';
import { useColors } from '@/foundation/theme/theme';

/** How long a row is held until its menu opens. */
export const HOLD_MS = 320;
/** A touch that scrolls the list doesn't count as a press until then. */
const PRESS_DELAY = 65;
/** However short a tap is, its wash is seen. */
const LEAST_WASH_MS = 50;

/** For the pressable of a row. Phones and browsers have different names for the delay of a press. */
export const ROW_TOUCH = {
  unstable_pressDelay: PRESS_DELAY,
  delayPressIn: PRESS_DELAY,
  // It begins only after the other.
  delayLongPress: HOLD_MS - PRESS_DELAY,
};

/** The long press of a row without a menu: it does nothing, but is no tap either. */
export const holdWash = () => {};

/** Shows a wash under a row while it is pressed, and lets it be seen before the press acts. */
export function usePressWash(action: () => void, onPressIn?: () => void) {
  const shown = useSharedValue(0);
  const pressedAt = useRef<number | null>(null);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);

  const act = () => {
    pressedAt.current = null;
    shown.set(0);
    action();
  };

  return {
    shown,
    handlers: {
      onPressIn() {
        pressedAt.current = performance.now();
        shown.set(1);
        onPressIn?.();
      },
      onPressOut: () => shown.set(0),
      onPress() {
        const now = performance.now();
        const left = LEAST_WASH_MS - (now - (pressedAt.current ?? now));
        clearTimeout(timer.current);
        if (left <= 0) return act();
        shown.set(1);
        timer.current = setTimeout(act, left);
      },
    },
  };
}

export function RowHighlight({ shown }: { shown: SharedValue<number> }) {
  const { foreground } = useColors();
  const style = useAnimatedStyle(() => ({ opacity: shown.get() }));
  return <Animated.View style={[styles.wash, { backgroundColor: withAlpha(foreground, WASH) }, style]} />;
}

/** The row of what is open beside the list keeps the wash. */
export function ActiveHighlight() {
  const { foreground } = useColors();
  return <Animated.View style={[styles.wash, { backgroundColor: withAlpha(foreground, WASH) }]} />;
}

const WASH = 0.055;

const styles = StyleSheet.create({
  wash: {
    position: 'absolute',
    top: ROW.washGap,
    bottom: ROW.washGap,
    left: ROW.washInset,
    right: ROW.washInset,
    borderRadius: ROW.washRadius,
    borderCurve: 'continuous',
    pointerEvents: 'none',
  },
});
