/*
 * Checks the viewer's geometry with worked numbers in a window of 390 by 844, from a picture's
 * resting place through zoom and resistance to dismissal and flight. The first test shows that
 * `WIDE` is where a picture of ratio 1.5 stands, and later tests build on that box.
 */
import { expect, test } from 'vitest';

import { dismissShare, doubleTapZoom, fitRect, flightFrame, onScreen, panBounds, rubber, rubberClamp, shouldDismiss } from './geometry';

const PHONE = { width: 390, height: 844 };
const WIDE = { x: 0, y: 292, width: 390, height: 260 };

test('a picture stands whole in the window, as a square while nobody knows its shape', () => {
  expect(fitRect(1.5, PHONE)).toEqual(WIDE);
  // Each of these falls back to a ratio of 1, so the side is 390 and the top is (844 - 390) / 2 =
  // 227.
  for (const unknown of [0, NaN, Infinity, undefined]) {
    expect(fitRect(unknown, PHONE)).toEqual({ x: 0, y: 227, width: 390, height: 390 });
  }
});

test('a double tap fills the window, at least twice and at most four times as large', () => {
  const zoom = doubleTapZoom(WIDE, PHONE);
  // Height decides: 844 / 260 = 3.246, against 1 for the width. The picture is then 1266 wide,
  // which leaves (1266 - 390) / 2 = 438 to move either way.
  expect(zoom).toBeCloseTo(3.246, 3);
  expect(panBounds(WIDE, zoom, PHONE)).toEqual({ x: expect.closeTo(438, 5), y: 0 });
  expect(doubleTapZoom({ x: 0, y: 0, ...PHONE }, PHONE)).toBe(2);
  // At ratio 20 the picture is only 19.5 high and would need a zoom of about 43, so the limit of 4
  // applies.
  expect(doubleTapZoom(fitRect(20, PHONE), PHONE)).toBe(4);
});

test('what is pulled beyond a bound gives, and never by the whole span', () => {
  expect(rubber(100, 390)).toBeCloseTo(48.2, 1);
  expect(rubber(1e9, 390)).toBeLessThan(390);
  expect(rubber(100, 0)).toBe(0);
  expect(rubberClamp(5, 0, 10, 390)).toBe(5);
  expect(rubberClamp(-100, 0, 10, 390)).toBeCloseTo(-48.2, 1);
});

// Distance has to exceed 110, and speed counts only once the picture is below its start.
test.each([
  [111, 0, true],
  [110, 0, false],
  [20, 901, true],
  [0, 2000, false],
  [-200, 2000, false],
])('a picture dragged down by %d at %d points a second goes: %s', (distance, speed, goes) => {
  expect(shouldDismiss(distance, speed)).toBe(goes);
});

test('the stage clears as the picture is dragged either way', () => {
  // The full span is 844 × 0.4 = 337.6, so 100 gives 0.296 and 400 is cut to 1.
  expect(dismissShare(100, 844)).toBeCloseTo(0.296, 3);
  expect(dismissShare(-400, 844)).toBe(1);
});

test('a flight begins as the thumbnail crops its picture, and ends in its place', () => {
  const thumbnail = { x: 20, y: 100, width: 100, height: 100, radius: 12, contentFit: 'cover' } as const;
  // Cover takes the larger of 100 / 390 and 100 / 260, contain the smaller.
  expect(flightFrame(thumbnail, WIDE, 0)).toEqual({ left: 20, top: 100, width: 100, height: 100, borderRadius: 12, scale: 100 / 260 });
  expect(flightFrame({ ...thumbnail, contentFit: 'contain' }, WIDE, 0).scale).toBe(100 / 390);
  expect(flightFrame(thumbnail, WIDE, 1)).toEqual({ left: 0, top: 292, width: 390, height: 260, borderRadius: 0, scale: 1 });
  // A box that only touches the window's edge is not on screen.
  expect(onScreen({ ...thumbnail, x: 390 }, PHONE)).toBe(false);
});
