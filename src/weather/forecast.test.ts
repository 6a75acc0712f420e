/*
 * These tests pin down the pure functions behind the weather card: daylight, unit conversion, the
 * short texts, region tags and the temperature bars. Nothing is rendered or mocked; tables of
 * inputs go in and exact results are compared. The daylight cases share a few made-up days, chosen
 * for sunsets that fall on the next date.
 */
import { expect, it } from 'vitest';

import type { PhaseOf } from '@/message/phases';

import { convertTemp, convertWind, isDaylight, toForecast } from './forecast';
import { rangeBars } from './range-bars';
import { regionOf } from './region';
import { resolveWeatherUnits } from './units';
import { formatDegrees, formatHour, formatWeekday } from './weather-words';

/**
 * Only the date and the sun's times matter to `isDaylight`; the code and temperatures just
 * complete the type.
 */
const sun = (date: string, sunrise: string, sunset: string) => ({ date, code: 0, min: 0, max: 1, sunrise, sunset });
const REYKJAVIK = sun('2026-06-21', '2026-06-21T02:55', '2026-06-22T00:03');
/**
 * Two days in a row, because midnight on the 21st is lit by the 20th: its middle, 00:30, lies
 * before the sunset at 00:47, while the sun of the 21st rises at 02:57.
 */
const FAIRBANKS = ['20', '21'].map((day) =>
  sun(`2026-06-${day}`, `2026-06-${day}T02:57`, `2026-06-${Number(day) + 1}T00:47`),
);

// An hour is judged by its middle: 06:00 counts as 06:30, after the sunrise at 06:10, and 19:00 as
// 19:30, after the sunset at 19:20.
it.each([
  ['just after sunrise', '2026-06-01T06:00', [sun('2026-06-01', '2026-06-01T06:10', '2026-06-01T19:20')], true],
  ['just after sunset', '2026-06-01T19:00', [sun('2026-06-01', '2026-06-01T06:10', '2026-06-01T19:20')], false],
  ['noon where the sun sets after midnight', '2026-06-21T12:00', [REYKJAVIK], true],
  ['the last hour of such a day', '2026-06-21T23:00', [REYKJAVIK], true],
  ['the hours of its night', '2026-06-21T01:00', [REYKJAVIK], false],
  ['midnight before a late sunset', '2026-06-21T00:00', FAIRBANKS, true],
  ['a day without night', '2026-06-21T00:00', [sun('2026-06-21', '2026-06-21T00:00', '2026-06-22T00:00')], true],
  ['a day without light', '2026-12-21T12:00', [sun('2026-12-21', '2026-12-21T00:00', '2026-12-21T00:00')], false],
  ['times that can’t be read', '2026-06-01T12:00', [sun('2026-06-01', 'early', 'late')], false],
])('knows whether the sun is up: %s', (_, time, days, isUp) => {
  // The fallback is the opposite of what is expected, so a case can't pass by merely falling back.
  expect(isDaylight(time, days, !isUp)).toBe(isUp);
});

// Two ways to have no answer: no day with that date, and a day that lacks its sunset.
it.each([true, false])('takes the present light for hours that no day tells of (%s)', (isDay) => {
  expect(isDaylight('2026-06-03T12:00', [REYKJAVIK], isDay)).toBe(isDay);
  expect(isDaylight('2026-06-21T12:00', [{ ...REYKJAVIK, sunset: undefined }], isDay)).toBe(isDay);
});

it('gives the whole forecast in the person’s units', () => {
  // Without sun times or `isDay`, the hour takes the default, which is day.
  const phase: PhaseOf<'weather'> = {
    kind: 'weather',
    temp: 70,
    code: 0,
    apparentTemp: 50,
    windSpeed: 10,
    tempUnit: 'F',
    windUnit: 'mph',
    hourly: [{ time: '2026-06-21T13:00', temp: 32, code: 3 }],
    daily: [{ date: '2026-06-21', code: 0, min: 14, max: 212 }],
  };
  const forecast = toForecast(phase, resolveWeatherUnits('metric'));
  expect(forecast).toMatchObject({
    isDay: true,
    apparentTemp: 10,
    high: 100,
    low: -10,
    hourly: [{ temp: 0, isDay: true }],
  });
  // (70 − 32) × 5 / 9 is 21.111, and 10 / 0.621371 is 16.093.
  expect(forecast?.temp).toBeCloseTo(21.111, 3);
  expect(forecast?.windSpeed).toBeCloseTo(16.093, 3);
  // A temperature without a condition code is not yet a forecast.
  expect(toForecast({ kind: 'weather', place: 'Lisbon', temp: 20 }, resolveWeatherUnits('metric'))).toBeNull();
  expect([convertTemp(100, 'C', 'F'), convertWind(10, 'km/h', 'mph')]).toEqual([212, 6.21371]);
});

// Edge cases: −0.4 must not become "-0°", halves round upwards, and the "ca" after "-u-" is a
// calendar key, not Canada.
it.each([
  ['degrees', [-0.4, 2.5, -2.5, NaN].map(formatDegrees), ['0°', '3°', '-2°', '0°']],
  [
    'hours',
    ['T00:00', 'T12:00', 'T13:00', 'T7'].map((time) => formatHour(`2026-06-01${time}`)),
    ['12 AM', '12 PM', '1 PM', ''],
  ],
  ['weekdays', ['2026-06-21', '2026-00-10', '2026-06-01T07:00', ''].map(formatWeekday), ['Sun', '', '', '']],
  [
    'regions',
    ['en-US', 'my_MM', 'zh-Hant-TW', 'es-419', 'en', 'en-u-ca-gregory'].map(regionOf),
    ['US', 'MM', 'TW', null, null, null],
  ],
])('reads and writes %s', (_, words, expected) => {
  expect(words).toEqual(expected);
});

// All days span 0 to 20. The last bar would be 0.5 wide and start at 99.5; it is widened to 6 and
// moved back to 94.
it('keeps the bars of all days within the track', () => {
  expect(
    rangeBars([
      { min: 10, max: 20 },
      { min: 0, max: 15 },
      { min: 19.9, max: 20 },
    ]),
  ).toEqual([
    { start: 50, width: 50 },
    { start: 0, width: 75 },
    { start: 94, width: 6 },
  ]);
  // Equal temperatures would make a span of 0; it is taken as 1 instead, so nothing is divided by
  // zero.
  expect(rangeBars([{ min: 5, max: 5 }])).toEqual([{ start: 0, width: 6 }]);
});
