/*
 * Checks that thread dates go by the local calendar and clock, through clock changes, a change of
 * time zone and a midnight that passes while a component is mounted. The zone is set through `TZ`,
 * and it and the timers are put back after each test.
 */
import { act, renderHook } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';

import { formatThreadDate, startOfDay, timeOf } from './thread-dates';
import { useToday } from './use-today';

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllEnvs();
});

/** 2026-03-29 has 23 hours in Berlin, and 2026-10-25 has 25. */
test.each(['2026-03-30', '2026-10-26', '2026-07-01'])('yesterday is the calendar day before %s', (day) => {
  vi.stubEnv('TZ', 'Europe/Berlin');
  const today = new Date(`${day}T00:00`).getTime();
  const label = (hours: number, minutes: number, daysAgo = 0) => {
    const moment = new Date(today);
    // Steps back by calendar day, since 24 hours less would miss the same time of day after a
    // clock change.
    moment.setDate(moment.getDate() - daysAgo);
    return formatThreadDate(moment.setHours(hours, minutes), today);
  };
  expect(label(0, 0)).toMatch(/12:00|0:00/);
  // Hour 30 rolls over to 06:05 of the next day: a moment later than today still shows its time.
  expect(label(30, 5)).toMatch(/:05/);
  expect([label(23, 59, 1), label(0, 0, 1)]).toEqual(['Yesterday', 'Yesterday']);
  expect(label(23, 59, 2)).toContain('2026');
});

test('tells the time of the place where the phone is now', () => {
  const noon = Date.UTC(2026, 6, 1, 12);
  const timeIn = (zone: string) => {
    // `timeOf` keeps its formatter between calls and makes another because the offset from UTC
    // differs.
    vi.stubEnv('TZ', zone);
    return timeOf(noon);
  };
  expect(timeIn('Europe/Berlin')).toMatch(/^(2|14):00/);
  expect(timeIn('Asia/Tokyo')).toMatch(/^(9|21):00/);
});

test('today moves on after midnight without a touch', () => {
  vi.useFakeTimers({ now: new Date('2026-05-04T23:59:59') });
  const { result } = renderHook(useToday);
  const before = result.current;
  const now = Date.now();
  expect(formatThreadDate(now, result.current)).not.toBe('Yesterday');
  // Midnight is 1000 ms away and the hook waits 500 ms more, so its timer rings at 1500 ms.
  act(() => vi.advanceTimersByTime(1600));
  // 36 hours after a midnight is around noon of the next day, even if a day has 23 or 25 hours.
  expect(result.current).toBe(startOfDay(before + 36 * 3600_000));
  expect(formatThreadDate(now, result.current)).toBe('Yesterday');
});
