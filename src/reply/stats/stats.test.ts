/*
 * Tests how the figures of a reply are put into words, how many of them fit a row, and when a
 * usage event counts. The first tests call plain functions with fixed input. The last one runs the
 * hook against a mocked live query and a fake clock.
 */
import { act, renderHook } from '@testing-library/react';
import { expect, it, vi } from 'vitest';

import { countFitting } from './fitting';
import { formatReplyDuration, readStats, statsLabel, statsLine } from './reply-stats';
import { useUsageMultiplier } from './usage-multiplier';

/**
 * Calls to vi.mock are moved above the imports, so the state that the mock uses has to be created
 * with vi.hoisted to exist by then.
 */
const backend = vi.hoisted(() => ({ event: null as unknown, asked: [] as unknown[] }));
vi.mock('@/foundation/backend/live-query', () => ({
  useLiveQuery: (_: unknown, args: unknown) => {
    backend.asked.push(args);
    // Null arguments give null back, which is how the hook asks for nothing while it is disabled.
    return args && backend.event;
  },
}));

const PLAN = { pool: 20, multiplier: 1 };

// Rounding may carry into the next unit: 59,700 ms is written as 1m and not as 60s, and 120,200 ms
// drops its seconds.
it.each([
  [850, '850ms'],
  [1234, '1.2s'],
  [12_400, '12s'],
  [59_700, '1m'],
  [120_200, '2m'],
  [125_000, '2m 5s'],
])('writes %d ms as "%s"', (ms, words) => {
  expect(formatReplyDuration(ms)).toBe(words);
});

// The share is cost times multiplier over pool: 0.05 / 20 is 0.25%, and 0.5 × 2 / 20 is 5.0%.
// Without a pool there is no share.
it.each([
  [0.001, PLAN, '<0.01%'],
  [0.05, PLAN, '0.25%'],
  [0.3, PLAN, '1.5%'],
  [3, PLAN, '15%'],
  [0.5, { pool: 20, multiplier: 2 }, '5.0%'],
  [3, { pool: null, multiplier: 1 }, undefined],
])('takes a cost of %d for a share of the plan', (usageCost, terms, share) => {
  expect(readStats({ usageCost }, terms).share).toBe(share);
});

it('reads as one line, and has nothing to say of a reply that took nothing', () => {
  const stats = readStats({ outputTokens: 1234, durationMs: 125_000, usageCost: 0.05 }, PLAN);
  expect(statsLine(stats)).toBe('1,234 tokens · 2m 5s · 0.25% of plan');
  expect(statsLabel(stats)).toBe("1,234 output tokens, response time 2m 5s, 0.25% of your plan's usage");
  expect(readStats({ outputTokens: 0, durationMs: 0, usageCost: 0 }, PLAN)).toEqual({});
});

// The widths 50, 30 and 10 make 90, and the gaps take the other 24 of 114, so at 113 the last one
// goes. Counting stops at the first that is too wide or not yet measured, even if a later one
// would fit.
it.each([
  [[50, 30, 10], 114, 3],
  [[50, 30, 10], 113, 2],
  [[50, 200, 10], 100, 1],
  [[50, undefined, 10], 500, 1],
  [[50], 0, 0],
])('shows of %j what stands whole in %d points', (widths, room, count) => {
  expect(countFitting(widths, room)).toBe(count);
});

it('counts usage otherwise from the start of an event to its end, without news from the backend', () => {
  vi.useFakeTimers();
  const now = Date.now();
  backend.event = { multiplier: 2, startsAt: now + 600_000, expiresAt: now + 1_200_000 };
  const { result, rerender } = renderHook((enabled: boolean) => useUsageMultiplier(enabled)?.multiplier, {
    initialProps: true,
  });
  const after = (ms: number) => {
    act(() => void vi.advanceTimersByTime(ms));
    return result.current;
  };
  // The steps add up, as the entries run in order: 1 ms before the start, 50 ms after it, 950 ms
  // before the end and 50 ms after it.
  expect([after(599_999), after(51), after(599_000), after(1000)]).toEqual([undefined, 2, 2, undefined]);

  // Once disabled, the hook must pass null to the query and leave no timer running.
  rerender(false);
  expect(backend.asked.at(-1)).toBeNull();
  expect(vi.getTimerCount()).toBe(0);
  vi.useRealTimers();
});
