/*
 * Builds paces from made-up requests and allowances at one fixed moment, and checks the verdict,
 * the line and the scale that come out. The requests are laid out backwards from that moment, so
 * the expected rates can be worked out by hand. The expected days go through the app's own
 * formatter and so hold in whatever time zone the tests run.
 */
import { expect, it } from 'vitest';

import type { PlanAllowance } from '../plans/standing';
import { buildPace } from './pace';
import { scaleLabelOf, scaleTopOf } from './pace-layout';
import { formatShortDay } from './usage-formats';
import { readUsageRows } from './usage-row';

const HOUR = 3_600_000;
const DAY = 24 * HOUR;
const NOW = Date.UTC(2026, 5, 20, 12);

/**
 * Takes the percent used, which buildPace gets back as 100 less what remains. The period began one
 * interval before the reset: a week with a reset in 5 days is 2 days old.
 */
const usage = (used: number, resetIn: number | null, interval = 'week'): PlanAllowance => ({
  kind: 'usage',
  unlimited: false,
  remainingPct: 100 - used,
  includedUsd: 10,
  nextResetAt: resetIn === null ? null : NOW + resetIn,
  interval,
});

const messages = (used: number, included: number): PlanAllowance => ({
  kind: 'messages',
  used,
  included,
  remaining: included - used,
  remainingPct: 0,
  nextResetAt: NOW + 6 * HOUR,
  interval: 'day',
});

/** One request every so often, the newest first, as many as the backend would send. */
const every = (gap: number, count: number) =>
  readUsageRows(Array.from({ length: Math.min(200, count) }, (_, place) => ({ createdAt: NOW - (place + 1) * gap, usageCost: 0.01 })));

const day = (later: number) => formatShortDay(NOW + later);

// In the first case 20% went in 2 days, so 10% a day for 5 more days makes 70%. At 25% a day the
// second has its last 50% gone in 2 days. Four messages in 18 hours come to 5.33 by the reset,
// told as 6. The one that rests spent nothing in the last 3 days, so the average of 5% a day
// counts instead.
it.each([
  ['lasts', every(12 * HOUR, 3), usage(20, 5 * DAY), 'On track to use 70% by the reset.'],
  ['runs out', every(12 * HOUR, 3), usage(50, 5 * DAY), `Out around ${day(2 * DAY)} at this pace.`],
  ['counts messages', every(4 * HOUR, 4), messages(4, 10), 'On track to use 6 messages by the reset.'],
  ['is used up', [], usage(100, DAY), "You've reached the limit for this period."],
  ['has no messages', [], messages(0, 0), "You've reached the limit for this period."],
  ['is untouched', [], usage(0, DAY), 'No spend lately.'],
  ['has no reset', [], usage(10, null), 'Well under the limit.'],
  ['says nothing of a reset', [], { ...usage(10, null), nextResetAt: undefined } as never, 'Well under the limit.'],
  ['rests', readUsageRows([{ createdAt: NOW - 5 * DAY, usageCost: 1 }]), usage(30, DAY), 'On track to use 35% by the reset.'],
  // Twenty requests a day: the backend sends those of the last ten days alone.
  ['has more requests than are known', every(DAY / 20, 400), usage(60, 10 * DAY, 'month'), 'On track to use 90% by the reset.'],
  ['should have been reset', [], usage(60, -HOUR), 'On track to use 60% by the reset.'],
])('tells how an allowance goes on that %s', (_, rows, allowance, verdict) => {
  const pace = buildPace(rows, allowance, NOW);
  expect(pace.verdict).toBe(verdict);
  expect(pace.domainEnd).toBeGreaterThanOrEqual(NOW);
  expect(pace.line.at(-1)).toEqual({ t: NOW, amount: pace.used });
  const amounts = pace.line.map(({ amount }) => amount);
  // Amounts add up over the period, so the line may never fall.
  expect(amounts).toEqual([...amounts].sort((one, other) => one - other));
});

it('draws what came before the known requests as a straight line', () => {
  const { line } = buildPace(every(DAY / 20, 400), usage(60, 10 * DAY, 'month'), NOW);
  expect(line[1]?.t).toBe(NOW - 10 * DAY);
  // Half of the 20 days lie before the oldest known request, which puts 30 of the 60% there. The
  // first request adds a 200th of the other 30, hence 30.15 and the loose comparison.
  expect(line[1]?.amount).toBeCloseTo(30, 0);
});

it.each([
  [false, 100, 20, 25, '25% of the plan'],
  [false, 100, 90, 100, 'plan limit'],
  [true, 20, 6, 10, '10 messages'],
  [true, 20, 9, 20, 'message limit'],
  [true, 3, 2.9, 5, '5 messages'],
  [true, 3, 3, 3, 'message limit'],
])('chooses a scale (messages: %s, limit %d, peak %d)', (countsMessages, limit, used, top, label) => {
  const pace = { countsMessages, limit, used, projection: null };
  expect(scaleTopOf(pace)).toBe(top);
  expect(scaleLabelOf(top, pace)).toBe(label);
});
