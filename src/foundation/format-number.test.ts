/*
 * Checks formatNumber on a system that rounds halves to the even digit, with fixed cases and with
 * random ones compared to rounding away from zero.
 */
import { assert, double, integer, property } from 'fast-check';
import { expect, it, vi } from 'vitest';

import { formatNumber } from './format-number';

/**
 * Taken before the spy is set; otherwise rounding() would call the spy, which calls rounding()
 * again without end.
 */
const { NumberFormat } = Intl;
const rounding = (roundingMode: string, options?: object) => new NumberFormat('en', { ...options, roundingMode } as object);

/** As on iPhones, whatever is asked. */
vi.spyOn(Intl, 'NumberFormat').mockImplementation(function (_, options) {
  return rounding('halfEven', options);
} as typeof NumberFormat);

it.each([
  [4.125, 2, '4.13'],
  [2.5, 0, '3'],
  [-2.5, 0, '-3'],
  [1.005, 2, '1.01'],
  [0.0005, undefined, '0.001'],
  [-0.4, 0, '0'],
  // A computer can hold no further digit of it.
  [-119670739.01674305, 7, '-119,670,739.0167431'],
])('writes %d with %s digits', (value, maximumFractionDigits, text) => {
  expect(formatNumber(value, { maximumFractionDigits })).toBe(text);
});

it('rounds every number as other systems do', () => {
  // Writes negative zero without its sign, as in the case of -0.4 above.
  const signDisplay = 'negative';
  assert(
    property(double(), integer({ min: -1_000_000, max: 1_000_000 }), integer({ min: 0, max: 10 }), (any, thousandths, maximumFractionDigits) => {
      // Thousandths often end on a half, such as 0.125 at two digits; arbitrary doubles seldom do.
      for (const value of [any, thousandths / 1000])
        expect(formatNumber(value, { maximumFractionDigits })).toBe(rounding('halfExpand', { maximumFractionDigits, signDisplay }).format(value));
    }),
    { numRuns: 500 },
  );
});
