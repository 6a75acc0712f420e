/*
 * Checks the chart readers, the number formats and the card sizes through their exported
 * functions. The expected texts use the minus sign '−', not the hyphen, because the formatters
 * replace it.
 */
import { expect, it } from 'vitest';

import { collectCardSizes, isNewFrameHeight, nearestHeight } from './card-sizes';
import { readChartSpec } from './chart';
import { formatChartTick, formatChartValue, formatShare, shortNumber } from './chart-numbers';

/**
 * Holds flaws that the reader tolerates: a numeric and a null category, a value given as text, and
 * a second series without a name, which is dropped.
 */
const bars = {
  type: 'bar',
  title: 'Sales',
  categories: [2024, null],
  series: [{ name: 'a', values: ['12', 3] }, { values: [1] }],
};

it('reads a chart that can be drawn', () => {
  expect(readChartSpec(bars)).toEqual({
    type: 'bar',
    title: 'Sales',
    categories: ['2024', ''],
    series: [{ name: 'a', values: [null, 3] }],
  });
  // The second point lacks y, so only the first remains.
  const points = [{ x: 1, y: 2 }, { x: 1 }];
  expect(readChartSpec({ type: 'scatter', title: 'x', series: [{ name: 'a', points }] })?.series[0]?.points).toEqual([
    { x: 1, y: 2 },
  ]);
  // Each flaw replaces one field of the good chart and must be enough to reject it. The last one
  // fails because the series have values but no points.
  for (const flaw of [
    { type: 'donut' },
    { title: ' ' },
    { categories: [] },
    { series: [{ name: 'a', values: ['x'] }] },
    { type: 'scatter' },
  ])
    expect(readChartSpec({ ...bars, ...flaw })).toBeUndefined();
});

// Digits shrink as values grow: 0.125 keeps two, 5.25 one, and 1234.5 as money none. The currency
// '?' is refused by the formatter, which leaves the plain number.
it.each([
  [-1234.5, {}, '−1,235'],
  [-1234.5, { format: 'currency', currency: 'USD' }, '−$1,235'],
  [2.5, { format: 'currency', currency: 'USD' }, '$2.5'],
  [2.5, { format: 'currency', currency: '?' }, '2.5'],
  [0.125, {}, '0.13'],
  [5.25, {}, '5.3'],
  [45, { format: 'percent' }, '45%'],
  [12_345, { format: 'compact' }, '12.3K'],
] as const)('a value of %d with %j reads %s', (value, style, text) => {
  expect(formatChartValue(value, style)).toBe(text);
});

// Ticks are shortened from 10,000 on, so 12,500 becomes 12.5K while 1,500 is written out.
// Percentages keep one digit.
it.each([
  [12_500, {}, '12.5K'],
  [-12.5, { format: 'percent' }, '−12.5%'],
  [-20_000, { format: 'currency', currency: 'EUR' }, '−€20K'],
  [1500, { format: 'currency', currency: '?' }, '1,500'],
] as const)('a tick of %d with %j reads %s', (value, style, text) => {
  expect(formatChartTick(value, style)).toBe(text);
});

// 0.004 is 0.4 percent, more than nothing but less than one, so it isn't rounded down to 0%.
it('writes shares', () => {
  expect([0, 0.004, 0.015, 0.996].map(formatShare)).toEqual(['0%', '<1%', '2%', '100%']);
});

// The values around a thousand test the change of unit: at one digit 999,940 stays 999.9K, but
// 999,950 rounds up to 1000K and must read 1M.
it('shortens numbers by itself as the system does', () => {
  const system = new Intl.NumberFormat('en', { notation: 'compact', maximumFractionDigits: 1 });
  for (const value of [0, 7.25, 999, 999.96, 1000, 12_345, 12_350, 999_940, 999_950, 1_500_000, -2_345_678, 3e9, 4.56e12, 1e15])
    expect(shortNumber(value, 1)).toBe(system.format(value));
});

// Both diagrams share one key, so only the second is left; the visual of width 0 is dropped.
it('finds the height that a frame will take', () => {
  const entry = (kind: string, width: unknown, height: number) => ({ kind, key: 'k', width, height });
  const cards = collectCardSizes({
    cardSizes: [
      entry('visual', 320, 700),
      entry('visual', 390, 500),
      entry('visual', 0, 9),
      entry('diagram', 1, 1),
      entry('diagram', 2, 2),
    ],
  });
  expect(cards).toEqual({
    visuals: {
      k: [
        { width: 320, height: 700 },
        { width: 390, height: 500 },
      ],
    },
    diagrams: { k: { width: 2, height: 2 } },
  });
  // 360 is 30 away from 390 but 40 from 320, hence 500. Without a width the first height, 700, is
  // given.
  const sizes = cards?.visuals.k;
  expect([nearestHeight(sizes, 360), nearestHeight(sizes, undefined), nearestHeight([], 360)]).toEqual([
    500,
    700,
    undefined,
  ]);
  // 504 lies exactly on the height limit and is still known; 393 is 3 away from 390, one more than
  // allowed. A width of 0 is no measurement, so it isn't new either.
  expect([
    isNewFrameHeight(sizes, 391, 504),
    isNewFrameHeight(sizes, 393, 500),
    isNewFrameHeight(sizes, 0, 500),
  ]).toEqual([false, true, false]);
  expect(collectCardSizes({ cardSizes: [entry('other', 1, 1)] })).toBeUndefined();
});
