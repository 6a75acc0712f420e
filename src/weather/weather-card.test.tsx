/*
 * The whole card is rendered to check what a screen reader gets, when the long lists are drawn and
 * when the cover goes away. A context value stands for the row being near, and the region is
 * fixed. The last table checks the layout's sizes without rendering.
 */
import { act, render, screen } from '@testing-library/react';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { expect, it, vi } from 'vitest';

import { RowNearContext } from '@/foundation/visibility';
import type { PhaseOf } from '@/message/phases';

import { weatherLayout } from './layout';
import { WeatherCard } from './weather-card';

/**
 * The first hour and the first day are named "Now" and "Today" by their place. A chance of 0 and a
 * missing one are both left unsaid.
 */
const LISBON: PhaseOf<'weather'> = {
  kind: 'weather',
  place: 'Lisbon',
  temp: 20.4,
  code: 2,
  humidity: 61,
  hourly: [
    { time: '2026-06-21T13:00', temp: 20, code: 2, precipProb: 0 },
    { time: '2026-06-21T14:00', temp: 21, code: 61, precipProb: 40 },
  ],
  daily: [
    { date: '2026-06-21', code: 61, min: 14, max: 22, precipProb: 40 },
    { date: '2026-06-22', code: 0, min: 15, max: 25 },
  ],
};

const card = (phase: PhaseOf<'weather'>, isNear = true) => (
  <SafeAreaInsetsContext value={{ top: 0, right: 0, bottom: 0, left: 0 }}>
    <RowNearContext value={isNear}>
      <WeatherCard phase={phase} />
    </RowNearContext>
  </SafeAreaInsetsContext>
);
/**
 * In document order, which is why the humidity of the current weather comes first.
 */
const spoken = () => [...document.querySelectorAll('[aria-label]')].map((part) => part.getAttribute('aria-label'));

// Keeps "auto" at metric whatever the locale of the machine that runs the tests.
vi.mock('./region', () => ({ regionUnits: () => 'metric' }));

it('reads each figure as one line', () => {
  render(card(LISBON));
  expect(spoken()).toEqual([
    'Humidity 61%',
    'Now: 20°, Partly cloudy',
    '2 PM: 21°, Light rain, 40% chance of rain or snow',
    'Today: Light rain, low 14°, high 22°, 40% chance of rain or snow',
    'Mon: Clear sky, low 15°, high 25°',
  ]);
});

// Far away, just the humidity has a label. Once near, two hours and two days join it and stay
// after the row has moved off again: five in all.
it('draws the long lists only once their row has come near', () => {
  const { rerender } = render(card(LISBON, false));
  expect(spoken()).toEqual(['Humidity 61%']);
  rerender(card(LISBON));
  rerender(card(LISBON, false));
  expect(spoken()).toHaveLength(5);
});

it('says that it looks the weather up until there is a forecast, and lets its cover go then', () => {
  // The timers are faked before the first render, so that a timeout set by the card is under the
  // test's control.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const { rerender } = render(card({ kind: 'weather', place: 'Lisbon', pending: true }));
  expect(screen.getByText('Checking the weather…')).toBeTruthy();
  const outlines = () => document.querySelectorAll('[aria-hidden]').length;
  // Counted while the cover is up, to compare with the number left after it has gone.
  const covered = outlines();
  rerender(card(LISBON));
  expect(screen.getByText('Lisbon')).toBeTruthy();
  act(() => void vi.advanceTimersByTime(400));
  expect(outlines()).toBeLessThan(covered);
  vi.useRealTimers();
});

// Scales are held between 1 and 1.15. At 1 the body is 56 + 80 + 7 × 28 + 50 for the two rules, or
// 382; at 1.15 it is 64 + 92 + 7 × 32 + 50, or 430. 50 × 1.15 falls just short of 57.5 in floating
// point, hence 57.
it.each([
  [0.8, { current: 56, hourly: 80, day: 28, body: 382, hourColumn: 50, dayName: 44, dayDegrees: 32 }],
  [2, { current: 64, hourly: 92, day: 32, body: 430, hourColumn: 57, dayName: 51, dayDegrees: 37 }],
])('grows with the phone’s text size %d only so far', (fontScale, sizes) => {
  expect(weatherLayout(fontScale, false)).toMatchObject(sizes);
});
