import { useEffect, useRef, useState } from 'react';
import { View, type GestureResponderEvent } from 'react-native';

import { ROW } from '@/controls/list-metrics';
import { createStore, useStore, type Store } from '@/foundation/store';
import { withAlpha } from '@/foundation/theme/palettes';
import { createThemedStyles } from '@/foundation/theme/theme';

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

/** Keeps the ring that browsers draw around what has the focus within the row. */
export const FOCUS_RING = { borderRadius: ROW.washRadius, outlineOffset: -4 } as const;

/** The long press of a row without a menu: it does nothing, but is no tap either. */
export const holdWash = () => {};

/** In points: a pointer that has moved further has dragged something, if only the drawer that the row is in. */
const DRAG = 14;

const placeOf = ({ nativeEvent: { pageX, pageY } }: GestureResponderEvent) => ({ x: pageX, y: pageY });

/** Shows a wash under a row while it is pressed, and lets it be seen before the press acts. */
export function usePressWash(action: () => void, onPressIn?: () => void) {
  // Of many rows one is pressed, and it alone draws something anew.
  const [shown] = useState(() => createStore(false));
  const pressedAt = useRef<number | null>(null);
  const pressedOn = useRef<{ x: number; y: number } | null>(null);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);

  const act = () => {
    pressedAt.current = null;
    shown.set(false);
    action();
  };

  return {
    shown,
    handlers: {
      onPressIn(event: GestureResponderEvent) {
        pressedOn.current = placeOf(event);
        pressedAt.current = performance.now();
        shown.set(true);
        onPressIn?.();
      },
      onPressOut: () => shown.set(false),
      onPress(event: GestureResponderEvent) {
        // A mouse lets go of what it has dragged with a click.
        const { x, y } = placeOf(event);
        const from = pressedOn.current;
        pressedOn.current = null;
        if (from && Math.hypot(x - from.x, y - from.y) > DRAG) return;
        const now = performance.now();
        const left = LEAST_WASH_MS - (now - (pressedAt.current ?? now));
        clearTimeout(timer.current);
        if (left <= 0) return act();
        shown.set(true);
        timer.current = setTimeout(act, left);
      },
    },
  };
}

export const RowHighlight = ({ shown }: { shown: Store<boolean> }) => (useStore(shown) ? <Wash /> : null);

/** A tinted ground for a row. */
export function Wash() {
  return <View style={useStyles().wash} />;
}

const useStyles = createThemedStyles((colors) => ({
  wash: {
    position: 'absolute',
    top: ROW.washGap,
    bottom: ROW.washGap,
    left: ROW.washInset,
    right: ROW.washInset,
    borderRadius: ROW.washRadius,
    borderCurve: 'continuous',
    backgroundColor: withAlpha(colors.foreground, 0.055),
    pointerEvents: 'none',
  },
}));
