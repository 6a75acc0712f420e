/*
 * Checks the list arithmetic behind pages that slide out, with plain arrays and without the hook
 * or its timers.
 */
import { expect, it } from 'vitest';

import { pagesToDraw, stillLeaving } from './lingering-path';

it.each<[string, string[], string[], string[], string[]]>([
  ['two pages at once', ['a', 'b', 'c'], ['a'], ['x'], ['x', 'b', 'c']],
  ['one that comes back', ['a'], ['a', 'b'], ['b'], []],
  ['one that leaves again goes to the end', ['b'], [], ['b', 'c'], ['c', 'b']],
])('%s', (_name, before, after, leaving, expected) => expect(stillLeaving(before, after, leaving)).toEqual(expected));

it('leaves the list alone when nobody comes or goes', () => {
  const leaving = ['x'];
  // `toBe` asks for the very same array: the hook's effect depends on its identity, so a fresh
  // copy would run it again.
  expect(stillLeaving(['a'], ['a', 'b'], leaving)).toBe(leaving);
});

it('draws a page once that the path leads to twice', () => expect(pagesToDraw(['a', 'b', 'a'], ['c'])).toEqual(['a', 'b', 'c']));
