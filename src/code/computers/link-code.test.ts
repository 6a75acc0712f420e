import { expect, it } from 'vitest';

import { cleanLinkCode, formatLinkCode, linkCodeInField } from './link-code';

it.each([
  ['bcdf ghjk', 'BCDF-GHJK'],
  ['ABCDE', 'BCD'],
  ['BCDF-', 'BCDF'],
  ['y1 bcdfg', 'BCDF-G'],
  ['ｂｃｄｆ－ｇ', 'BCDF-G'],
  ['BCDFGHJKLMNP', 'BCDF-GHJK'],
])('makes of "%s" the code %s', (typed, code) => expect(formatLinkCode(cleanLinkCode(typed))).toBe(code));

it.each([
  ['at the end', 'BCDF', 'BCDFg', 'BCDF-G'],
  ['back over the dash', 'BCDF-G', 'BCDF-', 'BCDF'],
  ['a letter taken out ahead', 'BCDF-GHJK', 'CDF-GHJK', 'CDF-GHJK'],
  ['the letter put right', 'CDF-GHJK', 'xCDF-GHJK', 'XCDF-GHJK'],
  ['the dash taken out ahead', 'BCDF-GHJK', 'BCDFGHJK', 'BCDFGHJK'],
  ['a vowel ahead', 'CDF-GHJK', 'aCDF-GHJK', 'CDFG-HJK'],
  ['pasted over another', 'BCDF-GHJK', '“lmnp–qrst”', 'LMNP-QRST'],
])('rewrites the field only where the caret is none the worse: %s', (_, before, typed, shown) =>
  expect(linkCodeInField(before, typed)).toBe(shown));
