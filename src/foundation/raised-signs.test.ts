import { expect, test } from 'vitest';

import { shiftedSigns } from './raised-signs';

test.each([
  ['sup', '-3', '⁻³'],
  ['sup', 'n+1', 'ⁿ⁺¹'],
  ['sup', 'a/2', '^(a/2)'],
  ['sub', 'CC', '_CC'],
  ['sup', '[12]', '[12]'],
  ['sup', '®', '®'],
] as const)('%s %j is written as %j', (shift, words, shown) => expect(shiftedSigns(shift, words)).toBe(shown));
