/*
 * Compares pairs both ways round the edge cases: reordered fields, undefined under different
 * names, list against record, NaN.
 */
import { expect, it } from 'vitest';

import { jsonEqual } from './json-equal';

it.each([
  [{ a: [1, { b: null }], c: 'x' }, { c: 'x', a: [1, { b: null }] }, true],
  [{ a: undefined }, { b: undefined }, false],
  [[1, 2], [1], false],
  [[], {}, false],
  [null, {}, false],
  [NaN, NaN, false],
])('compares %j with %j', (one, other, same) => {
  expect(jsonEqual(one, other)).toBe(same);
});
