import { expect, it } from 'vitest';

import { cleanLinkCode, formatLinkCode } from './link-code';

it.each([
  ['bcdf ghjk', 'BCDF-GHJK'],
  ['ABCDE', 'BCD'],
  ['BCDF-', 'BCDF'],
  ['y1 bcdfg', 'BCDF-G'],
  ['BCDFGHJKLMNP', 'BCDF-GHJK'],
])('makes of "%s" the code %s', (typed, code) => expect(formatLinkCode(cleanLinkCode(typed))).toBe(code));
