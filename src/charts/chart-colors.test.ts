/*
 * Checks which colour a series gets by its name and place, and what an inset chart stands on.
 */
import { expect, it } from 'vitest';

import { chartGround, chartHues, seriesColors } from './chart-colors';

const { series, solo, other } = chartHues('light');

// "Remaining" is recognised despite spaces and capitals and uses up no colour, so B gets the
// second one. Nine letters exceed the eight colours, so the last falls back to `other`.
it.each([
  ['one series', ['Visitors'], [solo]],
  ['what is summed up between others', ['A', ' Remaining ', 'B'], [series[0], other, series[1]]],
  ['more series than colours', 'ABCDEFGHI'.split(''), [...series, other]],
])('colours %s', (_, names, colors) => {
  expect(seriesColors(names, chartHues('light'))).toEqual(colors);
});

it('knows the ground of an inset chart', () => {
  expect([chartGround('light', true), chartGround('dark', true), chartGround('dark', false)]).toEqual([
    '#e7e7e7',
    '#2e2e2e',
    '#1c1c1c',
  ]);
});
