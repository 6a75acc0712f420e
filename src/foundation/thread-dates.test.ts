import { act, renderHook } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';

import { formatThreadDate, startOfDay } from './thread-dates';
import { useToday } from './use-today';

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllEnvs();
});

/** 2026-03-29 has 23 hours in Berlin, and 2026-10-25 has 25. */
test.each(['2026-03-30', '2026-10-26', '2026-07-01'])('yesterday is the calendar day before %s', async (day) => {
  vi.stubEnv('TZ', 'Europe/Berlin');
  vi.resetModules();
  const { formatThreadDate } = await import('./thread-dates');
  const today = new Date(`${day}T00:00`).getTime();
  const label = (hours: number, minutes: number, daysAgo = 0) => {
    const moment = new Date(today);
    moment.setDate(moment.getDate() - daysAgo);
    return formatThreadDate(moment.setHours(hours, minutes), today);
  };
  expect(label(0, 0)).toMatch(/12:00|0:00/);
  expect(label(30, 5)).toMatch(/:05/);
  expect([label(23, 59, 1), label(0, 0, 1)]).toEqual(['Yesterday', 'Yesterday']);
  expect(label(23, 59, 2)).toContain('2026');
});

test('today moves on after midnight without a touch', () => {
  vi.useFakeTimers({ now: new Date('2026-05-04T23:59:59') });
  const { result } = renderHook(useToday);
  const before = result.current;
  const now = Date.now();
  expect(formatThreadDate(now, result.current)).not.toBe('Yesterday');
  act(() => vi.advanceTimersByTime(1600));
  expect(result.current).toBe(startOfDay(before + 36 * 3600_000));
  expect(formatThreadDate(now, result.current)).toBe('Yesterday');
});
