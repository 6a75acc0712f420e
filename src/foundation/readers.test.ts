/*
 * Checks that readers hand back good values untouched and turn others into undefined, or null for
 * records.
 */
import { expect, it } from 'vitest';

import { compact, flag, list, number, record, text } from './readers';

it.each([
  [text, 'a', ''],
  [number, 0, Number.NaN],
  [number, -1.5, Number.POSITIVE_INFINITY],
  [number, 1, '1'],
  [flag, false, 0],
  [list, [0], []],
  [list, [0], { length: 1 }],
])('%o reads %j and not %j', (read, good, bad) => {
  expect(read(good)).toBe(good);
  expect(read(bad)).toBeUndefined();
});

it('takes any object for a record', () => {
  const items = [1];
  expect(record(items)).toBe(items);
  expect([record('text'), record(null), record(undefined)]).toEqual([null, null, null]);
});

it('leaves out absent fields and no others', () => {
  // Entries are compared because toEqual on objects overlooks keys that hold undefined, the very
  // thing compact must drop.
  expect(Object.entries(compact({ b: null, gone: undefined, a: 0 }))).toEqual([
    ['b', null],
    ['a', 0],
  ]);
});
