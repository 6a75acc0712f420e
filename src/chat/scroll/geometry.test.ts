/*
 * Checks the pure functions of the scroll geometry with worked numbers, and `resizeContent` as a
 * sequence on one metrics object that it changes in place.
 */
import { expect, it } from 'vitest';

import {
  anchorOffset,
  blankUnder,
  createScrollMetrics,
  earlierAt,
  endOffset,
  insetBottom,
  insetReached,
  mayUncover,
  resizeContent,
} from './geometry';

// The anchor rows belong together: the room is 800 - (2100 - 2000) - 100 - 12 = 588, and with that
// as the inset the end is 2100 - 800 + 588 = 1888, the very offset of the anchored message. The
// half point comes from 800 - 777.5 - 12 = 10.5, rounded to 11.
it.each([
  ['the end of content shorter than the view', endOffset(300, 800, 0), 0],
  ['the end over an inset', endOffset(2100, 800, 588), 1888],
  ['the place of an anchored message', anchorOffset(2000, 100), 1888],
  ['no room before the layout is known', blankUnder(2000, 2100, 0, 100), 0],
  ['no room without an anchor', blankUnder(null, 2100, 800, 100), 0],
  ['the room that lets the end reach the anchor', blankUnder(2000, 2100, 800, 100), 588],
  ['room on whole points, halves upwards', blankUnder(0, 777.5, 800, 0), 11],
  ['no room under a long reply', blankUnder(2000, 9000, 800, 100), 0],
  ['the keyboard beyond the room', insetBottom({ layoutHeight: 800, keyboard: 300, dropped: 34, blank: 100 }), 266],
  ['the room beyond the keyboard', insetBottom({ layoutHeight: 800, keyboard: 300, dropped: 34, blank: 400 }), 400],
  ['an inset no higher than the view', insetBottom({ layoutHeight: 350, keyboard: 300, dropped: 34, blank: 400 }), 350],
  ['a keyboard under the dock', insetBottom({ layoutHeight: 800, keyboard: 20, dropped: 34, blank: 0 }), 0],
  ['the reach of a low view', earlierAt(300), 1200],
  ['the reach of a high view', earlierAt(500), 1500],
])('gives %s', (_what, value, expected) => expect(value).toBe(expected));

// 149 and 95 each fall one short of their limits, so together they still don't uncover.
it('takes an inset within a point for the expected one, and stillness or time for leave to uncover', () => {
  expect([insetReached(101, 100), insetReached(101.5, 100), insetReached(null, 0)]).toEqual([true, false, false]);
  expect([mayUncover(150, 0), mayUncover(0, 96), mayUncover(149, 95)]).toEqual([true, true, false]);
});

it('does not follow what a growing draft adds, and takes it back when the draft shrinks', () => {
  const metrics = createScrollMetrics();
  expect(resizeContent(metrics, 1000, 40)).toBe(1000);
  // From here draft growth is booked: 40 to 100 makes 60 floating points, so a height of 1060
  // still counts as 1000.
  metrics.positioned = true;
  expect(resizeContent(metrics, 1060, 100)).toBe(0);
  expect(resizeContent(metrics, 1160, 100)).toBe(100);
  expect(resizeContent(metrics, 1100, 40)).toBe(0);
  expect(metrics.floatingRoom).toBe(0);

  // During a drag nothing is booked, so the draft's 60 points count as growth.
  metrics.dragging = true;
  expect(resizeContent(metrics, 1160, 100)).toBe(60);
});
