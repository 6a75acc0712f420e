import { useState } from 'react';
import type { GestureResponderEvent } from 'react-native';

import { focusedField, type FocusedField } from '@/platform/focused-field';

/** A touch that lasts longer, in milliseconds, or moves further, in points, is no tap. */
const LONGEST_TAP = 300;
const FURTHEST_TAP = 10;

interface Touch {
  x: number;
  y: number;
  time: number;
  field: object;
}

/** Touch handlers for a view around text fields: a tap beside them takes the keyboard away. `skip` ignores a touch. */
export function useKeyboardTapAway(skip?: () => boolean) {
  const [handlersFor] = useState(createTapAway);
  return handlersFor(skip);
}

export function createTapAway(fields: FocusedField = focusedField) {
  let touch: Touch | null = null;
  return (skip: () => boolean = () => false) => ({
    onTouchStart({ target, nativeEvent: { pageX, pageY, touches } }: GestureResponderEvent) {
      touch = null;
      const field = fields.get();
      if (!field || touches.length > 1 || (target as object) === field || skip()) return;
      touch = { x: pageX, y: pageY, time: performance.now(), field };
    },
    onTouchEnd({ nativeEvent: { pageX, pageY, touches } }: GestureResponderEvent) {
      const begun = touch;
      touch = null;
      if (!begun || touches.length > 0) return;
      const isTap =
        performance.now() - begun.time <= LONGEST_TAP &&
        Math.abs(pageX - begun.x) <= FURTHEST_TAP &&
        Math.abs(pageY - begun.y) <= FURTHEST_TAP;
      if (isTap) fields.blur(begun.field);
    },
    onTouchCancel() {
      touch = null;
    },
  });
}
