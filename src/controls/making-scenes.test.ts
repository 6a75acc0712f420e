/*
 * Checks the look that partAt gives a part of 20 by 40 at chosen points of its round, rounded to
 * three decimals.
 */
import { expect, it } from 'vitest';

import { partAt, type SceneMotion } from './making-scenes';

const WIDTH = 20;
const HEIGHT = 40;

/** The opacity, the scale and the shift of a part, as the engine draws them. */
function look(motion: SceneMotion, phase: number) {
  const { opacity, transform } = partAt(motion, phase, WIDTH, HEIGHT);
  // The transform is a list of objects with one key each; merged, they can be read by name,
  // whichever axis the motion uses.
  const moves = Object.assign({}, ...transform) as Record<string, number>;
  const scale = moves.scaleX ?? moves.scaleY ?? moves.scale;
  return [opacity, scale, moves.translateX ?? moves.translateY ?? 0].map((value) => Number(value?.toFixed(3)));
}

// For typing at 0.1, 0.1 / 0.28 is 0.357, which five jumps floor to 0.2; the shift is -20 * 0.8 /
// 2 = -8. At 0.11 the share is 0.393, still in the same jump.
it.each<[string, SceneMotion, number, number[]]>([
  ['a line begins as almost nothing, at its left edge', 'write', 0, [1, 0.001, -9.99]],
  ['a line stands whole', 'write', 0.5, [1, 1, 0]],
  ['a line is gone before the next round', 'write', 0.95, [0, 1, 0]],
  ['typing jumps', 'type', 0.1, [1, 0.2, -8]],
  ['typing stands still between jumps', 'type', 0.11, [1, 0.2, -8]],
  ['a block begins unseen', 'pop', 0, [0, 0.4, 0]],
  ['a block stands whole', 'pop', 0.3, [1, 1, 0]],
  ['a bar is never quite gone, and stands on its foot', 'rise', 0, [0.35, 0.3, 14]],
  ['a bar stands tall half-way', 'rise', 0.5, [0.9, 1, 0]],
])('%s', (_case, motion, phase, expected) => {
  // Nothing of 0 is told apart from nothing of -0.
  expect(look(motion, phase).map((value) => value + 0)).toEqual(expected);
});
