/*
 * Checks where the greeting stands and how far the composer will rise.
 */
import { expect, it } from 'vitest';

import { columnOffset, composerRiseAtFull } from './column';

type Room = Parameters<typeof columnOffset>;

// Resting: (600 - 276) / 2 = 162; raised: (600 - 300 - 100) / 2 = 100. In 200 points the result
// would be -38, so it stops at 0.
it.each<[string, Room, number]>([
  ['with the keyboard down', [600, 100, 176, 300, 0], 162],
  ['with the keyboard up', [600, 100, 176, 300, 1], 100],
  ['halfway between', [600, 100, 176, 300, 0.5], 131],
  ['when it does not fit', [200, 100, 176, 300, 0], 0],
])('the greeting stands in the middle of its room %s', (_, room, offset) => {
  expect(columnOffset(...room)).toBe(offset);
});

it('foresees the risen composer while the keyboard is on its way', () => {
  expect([composerRiseAtFull(0, 0, 20), composerRiseAtFull(150, 0.5, 20), composerRiseAtFull(5, 1, 20)]).toEqual([0, 280, 0]);
});
