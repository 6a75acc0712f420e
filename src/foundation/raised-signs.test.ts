/*
 * Checks how raised and lowered words become plain text, and which styles count as raising or
 * lowering.
 */
import { expect, test } from 'vitest';

import { shiftedSigns, shiftOfStyle } from './raised-signs';

// "a/2" has no raised slash, so all of it is written in brackets; "MD " keeps its space outside
// the mark.
test.each([
  ['sup', '-3', '⁻³'],
  ['sup', 'n+1', 'ⁿ⁺¹'],
  ['sup', 'a/2', '^(a/2)'],
  ['sub', 'CC', '_CC'],
  ['sup', '[12]', '[12]'],
  ['sup', '®', '®'],
  ['sup', '∞', '^∞'],
  ['sup', 'MD ', '^MD '],
] as const)('%s %j is written as %j', (shift, words, shown) => expect(shiftedSigns(shift, words)).toBe(shown));

test.each([
  ['color: red; vertical-align: SUPER', 'sup'],
  ['vertical-align: sub', 'sub'],
  ['font-size: 0.58em; position: relative; top: 0.33em; vertical-align: baseline', 'sub'],
  ['font-size: 60%; vertical-align: 30%', 'sup'],
  ['font-size: 3em; vertical-align: -20%', undefined],
  ['font-size: 60%; vertical-align: top', undefined],
  ['', undefined],
])('%j makes words %s', (style, shift) => expect(shiftOfStyle(style)).toBe(shift));
