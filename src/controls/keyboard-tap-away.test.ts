/*
 * Sends single touches through createTapAway, with a fake field and a fake clock, and checks
 * whether the field is blurred. A case names only what sets it apart from a still, instant touch
 * of one finger. Both limits are tried from either side: 300 ms and 10 points count as a tap, 301
 * and 11 don't.
 */
import type { GestureResponderEvent } from 'react-native';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';

import { createTapAway } from './keyboard-tap-away';

const FIELD = {};
const blur = vi.fn();

beforeEach(() => vi.useFakeTimers());
afterEach(() => {
  vi.useRealTimers();
  blur.mockClear();
});

/**
 * Only the length of `touches` is read, so empty slots will do.
 */
const event = (x: number, touches: number, target?: object) =>
  ({ target, nativeEvent: { pageX: x, pageY: 0, touches: new Array(touches) } }) as unknown as GestureResponderEvent;

interface Tap {
  after?: number;
  moved?: number;
  target?: object;
  fingers?: number;
  skip?: boolean;
}

test.each<[string, Tap, boolean]>([
  ['a tap beside the field', { after: 300, moved: 10 }, true],
  ['a long touch', { after: 301 }, false],
  ['a drag', { moved: 11 }, false],
  ['a tap into the field', { target: FIELD }, false],
  ['two fingers', { fingers: 2 }, false],
  ['a tap that ends a fling', { skip: true }, false],
])('%s', (_, { after = 0, moved = 0, target, fingers = 1, skip = false }, hides) => {
  const handlers = createTapAway({ get: () => FIELD, blur })(() => skip);
  handlers.onTouchStart(event(0, fingers, target));
  vi.advanceTimersByTime(after);
  handlers.onTouchEnd(event(moved, 0));
  expect(blur).toHaveBeenCalledTimes(hides ? 1 : 0);
});
