/*
 * Checks where the strip is laid out between top bar and composer, and which photo a point hits,
 * scroll and grace zone included.
 */
import { expect, it } from 'vitest';

import { layoutStrip, photoAt } from './strip-geometry';

const plus = { x: 14, y: 765, width: 44, height: 44 };

it('lies above the composer, and never under the top bar', () => {
  const capsule = { x: 12, y: 763, width: 360, height: 48 };
  // The tile is (360 - 3 * 3) / 3.5 = 100.28, cut to whole pixels at density 3: 300 / 3 = 100.
  const { strip, tile, origin } = layoutStrip(plus, capsule, 47, 3);
  expect([tile, strip.y, strip.width]).toEqual([tile, 763 - 8 - tile, 360]);
  expect([origin.x, origin.y]).toEqual([35.5, 786.5]);
  expect(layoutStrip(plus, { ...capsule, y: 150 }, 47, 3).strip.y).toBe(47 + 56 + 8);
});

/**
 * A photo and its gap take 103, so a scroll of 250 puts index 2 at the left edge.
 */
const strip = { x: 10, y: 600, width: 360, height: 100 };

it.each([
  ['the first photo', 10, 650, 0, 0],
  ['the gap behind a photo', 10 + 101, 650, 0, 0],
  ['the next photo', 10 + 103, 650, 0, 1],
  ['a row that was scrolled', 10, 650, 250, 2],
  ['a finger just above', 10, 580, 0, 0],
  ['a finger far above', 10, 570, 0, null],
  ['a finger beside', 9, 650, 0, null],
  ['the room behind the last photo', 10 + 320, 650, 0, null],
])('finds %s', (_, x, y, scrolled, expected) => {
  expect(photoAt({ strip, tile: 100 }, { x, y }, scrolled, 3)).toBe(expected);
});
