/*
 * Checks the pure time and wording helpers of a boost. Each is handed its clock value or factor,
 * so no timer has to run.
 */
import { expect, it } from 'vitest';

import { boostPhase, countdownTickMs, formatBoost, formatCountdown, MAX_TIMER_MS, msToNextBoundary } from './boost';

it.each([
  [-1, '0s'],
  [59_999, '59s'],
  [60_000, '1m 00s'],
  [3_600_000, '1h'],
  [3_661_000, '1h 1m'],
  [86_400_000, '1d 0h'],
])('counts %d ms down as %s', (ms, words) => expect(formatCountdown(ms)).toBe(words));

it.each([
  [2, '2×'],
  [1.333, '1.33×'],
  [2.999, '3×'],
  [0, '1×'],
  [NaN, '1×'],
])('writes a factor of %d as %s', (factor, words) => expect(formatBoost(factor)).toBe(words));

// The start belongs to the boost and the end doesn't: with 10 to 20, the moment 10 is live and 20
// is over.
it('knows when a boost begins and ends', () => {
  const boost = { startsAt: 10, endsAt: 20 };
  expect([9, 10, 19, 20].map((now) => boostPhase(boost, now))).toEqual(['scheduled', 'live', 'live', 'ended']);
  // At 0 the start is nearest, at 10 only the end lies ahead, and at 20 nothing does.
  expect([0, 10, 20].map((now) => msToNextBoundary(boost, now))).toEqual([10, 10, null]);
  expect(msToNextBoundary({ startsAt: null, endsAt: 1e12 }, 0)).toBe(MAX_TIMER_MS);
  expect(boostPhase({ startsAt: null, endsAt: null }, 1)).toBe('live');
  expect([countdownTickMs(3_600_000), countdownTickMs(3_600_001)]).toEqual([1000, 60_000]);
});
