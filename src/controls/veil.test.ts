/*
 * Checks the blur and veil arithmetic against fixed results, and the OKLCH conversion against
 * culori as an independent reference.
 */
import { converter } from 'culori';
import { expect, test } from 'vitest';

import { blurRadiusFor, frostBlurOf, oklchToRgb, veilAlphaFor, veilOf } from './veil';

const PRESET = { width: 2560, height: 1600 };

test('the blur grows with the frost and with the picture', () => {
  expect([0, 0.25, 0.5, 0.85, 1, Number.NaN].map(frostBlurOf)).toEqual([4, 12, 20, 28, 32, 28]);
  // The larger ratio makes the picture cover the window: 844 / 1600 = 0.5275 beats 390 / 2560, and
  // 28 / 0.5275 × 2 rounds to 106.
  expect(blurRadiusFor(PRESET, { width: 390, height: 844 }, 28)).toBe(106);
  expect(blurRadiusFor(PRESET, { width: 844, height: 390 }, 28)).toBe(170);
});

// An alpha of 0.132 is the floor for this frost, 0.03 + 0.12 × 0.85, which applies where the
// picture's hardest part already meets the target.
test.each([
  ['dark', null, 0.4],
  ['light', null, 0.35],
  ['dark', { dark: 0, bright: 1 }, 0.7981],
  ['dark', { dark: 0, bright: 0.05 }, 0.132],
  ['light', { dark: 0, bright: 1 }, 0.5586],
  ['light', { dark: 0.5, bright: 1 }, 0.132],
] as const)('the %s veil over %o', (scheme, light, alpha) => {
  expect(veilAlphaFor(scheme, 0.85, light)).toBeCloseTo(alpha, 4);
});

test('the veil has a little of the picture’s own colour', () => {
  expect(veilOf('dark', null, 0.85, null)).toBe('rgba(22, 22, 22, 0.4)');
  expect(veilOf('light', null, 0.85, null)).toBe('rgba(243, 243, 243, 0.35)');
  const vivid = { accent: { h: 0, c: 0 }, ground: { h: 140, c: 0.3 } };
  expect(veilOf('dark', vivid, 0.85, null)).toBe(`rgba(${oklchToRgb(0.2, 0.03, 140).join(', ')}, 0.4)`);
});

test.each([
  [0.2, 0.03, 250],
  [0.965, 0.035, 25],
  [0.6, 0.3, 140],
])('OKLCH %d %d %d', (l, c, h) => {
  const { r, g, b } = converter('rgb')(`oklch(${l} ${c} ${h})`);
  const expected = [r, g, b].map((channel) => Math.round(255 * Math.min(1, Math.max(0, channel))));
  expect(oklchToRgb(l, c, h)).toEqual(expected);
});
