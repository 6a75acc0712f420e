/*
 * Checks the number formats, the reading and pricing of rows, the bounds of periods and weeks, and
 * the mix of models. Most cases count from one fixed moment; those about weeks set the process's
 * time zone themselves, and it is put back after each test.
 */
import { afterEach, describe, expect, it } from 'vitest';

import { sumUsd } from '../money';
import type { PlanAllowance } from '../plans/standing';
import { gapIn, mixSlices, mixWindows, shadeModels } from './model-mix';
import { readPeriodWindow, startOfWeek } from './periods';
import { formatPlanPct, formatRowDate, formatRunTime, formatShortDay, formatTokens, formatTokensShort } from './usage-formats';
import { costLabel, readUsageRows, rowPlanCost } from './usage-row';

const HOUR = 3_600_000;
const DAY = 24 * HOUR;
const NOW = Date.UTC(2026, 2, 12, 12);

const PLAN: PlanAllowance = {
  kind: 'usage',
  unlimited: false,
  remainingPct: 50,
  includedUsd: 30,
  nextResetAt: NOW + 10 * DAY,
  interval: 'month',
};
/**
 * Without an interval a message allowance runs for a day, so this period began 18 hours ago.
 */
const MESSAGES: PlanAllowance = { kind: 'messages', remaining: 6, included: 10, used: 4, remainingPct: 60, nextResetAt: NOW + 6 * HOUR, interval: null };

const timeZone = process.env.TZ;
afterEach(() => {
  // Assigning undefined would store the word "undefined" as the zone, so the variable is deleted
  // instead.
  if (timeZone === undefined) delete process.env.TZ;
  else process.env.TZ = timeZone;
});

// The edges are where rounding meets a unit. The unit is picked before rounding, so 999,999
// becomes 1000K and not 1M, and 9.96 keeps its decimal as 10.0%. Run times round to whole minutes
// before hours are split off: 3570 seconds are 59.5 minutes, which round to 60 and read as 1 hr.
it.each([
  [formatTokens, [[1_234_567.4, '1,234,567'], [999, '999']]],
  [formatTokensShort, [[999, '999'], [1000, '1K'], [1500, '1.5K'], [2_500_000, '2.5M'], [999_999, '1000K'], [999.6, '1000'], [-5, '0']]],
  [formatPlanPct, [[0, '0%'], [NaN, '0%'], [0.05, '<0.1%'], [0.1, '0.1%'], [9.96, '10.0%'], [10.5, '11%']]],
  [formatRunTime, [[-1, '0 sec'], [59.4, '59 sec'], [59.5, '1 min'], [89, '1 min'], [90, '2 min'], [3570, '1 hr'], [5400, '1 hr 30 min'], [7200, '2 hr']]],
] as const)('%o writes numbers', (format, cases) => {
  expect(cases.map(([value]) => format(value))).toEqual(cases.map(([, words]) => words));
});

describe('a row', () => {
  it('counts with what it has, whatever it lacks', () => {
    const rows = readUsageRows([
      { id: 'a', model: 'x/y', usageCost: 0.3, extraUsageCost: 0.1, createdAt: NOW, promptContentTokens: 800, inputTokens: 1000, outputTokens: 200 },
      { id: 'b', usageCost: 'much', createdAt: NaN, totalTokens: 7 },
      null,
      { createdAt: 1e300, usageCost: 0.1, seconds: 60 },
    ]);
    // The first row counts the 800 tokens of the prompt instead of the 1000 sent, plus 200
    // received. The second knows only a total, which shows that there are tokens but is not used
    // as their sum, so it comes to 0.
    expect(rows.map(({ tokens }) => tokens?.total)).toEqual([1000, 0, undefined, undefined]);
    expect(sumUsd(rows.map(({ usageCost }) => usageCost))).toBe(0.4);
    // Plain subtraction would give 0.19999999999999998 for the first row; these are compared
    // exactly.
    expect(rows.map(rowPlanCost)).toEqual([0.2, 0, 0, 0.1]);
    // NaN and 1e300 are no times that a date can hold, so they are read as unknown and written as
    // nothing.
    expect(rows.map(({ createdAt }) => formatRowDate(createdAt, NOW) !== '')).toEqual([true, false, false, false]);
    // Rows without an id are named by their place, here row-2 and row-3.
    expect(new Set(rows.map(({ id }) => id)).size).toBe(4);
  });

  // Extra usage comes before the kind of plan, so the third case shows dollars even where messages
  // are counted. In the first, 0.12 of 30 dollars is 0.4%.
  it.each([
    [{ usageCost: 0.12 }, PLAN, '0.4%'],
    [{ usageCost: 0.12 }, MESSAGES, '1 message'],
    [{ usageCost: 0.12, extraUsageCost: 0.05 }, MESSAGES, '$0.05'],
    [{ usageCost: 0.0123 }, null, '$0.0123'],
    [{ usageCost: 0.0123 }, { ...PLAN, unlimited: true }, '$0.0123'],
    [{ usageCost: 0.12 }, { ...PLAN, includedUsd: 0 }, 'Included'],
  ])('that costs %j is told as the plan counts it', (cost, allowance, words) => {
    expect(readUsageRows([cost]).map((row) => costLabel(row, allowance))).toEqual([words]);
  });
});

it('knows where a period begins', () => {
  // A month counts as 30 days, 10 of which are still to come.
  expect(readPeriodWindow(PLAN, NOW).start).toBe(NOW - 20 * DAY);
  // With neither a reset nor an interval, the period is the week that ends now.
  expect(readPeriodWindow({ ...PLAN, nextResetAt: null, interval: null }, NOW).start).toBe(NOW - 7 * DAY);
  expect(readPeriodWindow(MESSAGES, NOW).start).toBe(NOW - 18 * HOUR);
});

// The zones differ in how their clocks change: Lord Howe moves by half an hour, Cairo goes forward
// at midnight, and Kolkata doesn't change at all.
it.each(['America/New_York', 'Europe/Berlin', 'Australia/Lord_Howe', 'Asia/Kolkata', 'Africa/Cairo'])(
  'has weeks from Monday to Sunday all year in %s',
  (zone) => {
    process.env.TZ = zone;
    // Steps of 7 hours come round to every hour of the day, since 7 and 24 have no common factor.
    for (let time = Date.UTC(2026, 0, 1); time < Date.UTC(2027, 0, 1); time += 7 * HOUR) {
      const monday = new Date(startOfWeek(time));
      expect([monday.getDay(), monday.getHours(), monday.getMinutes()]).toEqual([1, 0, 0]);
      // The week in which clocks go back lasts longer than seven times 24 hours.
      expect(time - monday.getTime()).toBeLessThan(7 * DAY + HOUR);
      const windows = mixWindows(null, time);
      // They follow one another without a gap.
      windows.slice(1).forEach(({ end }, place) => expect(end).toBe(windows[place]?.start));
      // The end is the first moment of the next Monday, so the millisecond before it must be a
      // Sunday.
      expect(windows.every(({ end }) => new Date(end - 1).getDay() === 0)).toBe(true);
    }
  },
);

// New York's clocks went forward on March 8, inside last week. Subtracting fixed weeks of
// milliseconds across that would miss midnight by an hour and could name the wrong day.
it('names the weeks by their days across a clock change', () => {
  process.env.TZ = 'America/New_York';
  expect(mixWindows(PLAN, NOW).map(({ label }) => label)).toEqual([
    'This period',
    'This week',
    'Last week',
    ...[16, 23].reverse().map((day) => `Feb ${day} – ${formatShortDay(new Date(2026, 1, day + 6).getTime())}`),
  ]);
});

// Over all rows the costs fall from 0.8 for a to 0.2 for g, while the tokens of the last day rise
// from 10 to 16. The two orders are opposed, so a test can tell which one was used.
describe('the mix', () => {
  const rows = readUsageRows(
    ['a', 'b', 'c', 'd', 'e', 'f', 'g'].flatMap((model, place) => [
      { model, usageCost: 0.7 - place / 10, createdAt: NOW - 20 * DAY, inputTokens: 10 },
      { model, usageCost: 0.1, createdAt: NOW - HOUR, inputTokens: 10 + place, outputTokens: 0 },
    ]),
  );
  const shades = shadeModels(rows, false);
  const window = { key: 'x', label: 'x', start: NOW - DAY, end: NOW };
  const mix = { rows, window, countsMessages: false, shades, nameOf: (key: string) => key.toUpperCase() };

  it('names five models by all usage, and sums up the rest at the end', () => {
    const slices = mixSlices({ ...mix, measure: 'tokens' });
    // F and G used the most tokens that day, 15 and 16, yet they are summed up as Other, because
    // the five named models are chosen by the cost of all rows. The shades stay with the models: A
    // keeps the full one even in fifth place.
    expect(slices.map(({ label, value }) => `${label} ${value}`)).toEqual(['E 14', 'D 13', 'C 12', 'B 11', 'A 10', 'Other 31']);
    expect(slices.map(({ opacity }) => opacity)).toEqual([0.34, 0.44, 0.57, 0.74, 1, 0.26]);
  });

  it('loses no part of a cent', () => {
    const slices = mixSlices({ ...mix, measure: 'cost', window: { ...window, start: 0 } });
    // Other is 0.3 and 0.2 together, and stays last although it is more than E's 0.4.
    expect(slices.map(({ value }) => value)).toEqual([0.8, 0.7, 0.6, 0.5, 0.4, 0.5]);
  });

  it('is empty without usage in the range', () => {
    expect(mixSlices({ ...mix, measure: 'cost', window: { ...window, start: NOW } })).toEqual([]);
  });

  it('says how far back it reaches when there may be more requests than are known', () => {
    const busy = (count: number) => readUsageRows(Array.from({ length: count }, (_, ago) => ({ createdAt: NOW - ago * HOUR })));
    const week = { ...window, start: NOW - 10 * DAY };
    // The 200th request is 199 hours old, a little over 8 days, so a range of 10 days isn't fully
    // covered but one of a single day is. With 199 rows the backend held nothing back.
    expect(gapIn(busy(200), week)).toBe(`Only your last 200 requests are counted, since ${formatShortDay(NOW - 199 * HOUR)}.`);
    expect(gapIn(busy(200), window)).toBeNull();
    expect(gapIn(busy(199), week)).toBeNull();
  });
});
