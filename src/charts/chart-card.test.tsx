/*
 * Tests the chart card as a person meets it, by its texts, roles and labels: the change from
 * sketch to chart, turning over into the table, and what becomes of a chosen slice or a scrolled
 * table when the data shrinks. `rerender` keeps the same mounted card, so state from before the
 * change is still there to be tested.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import type { ChartSpec } from '@/message/readers/chart';

import { ChartCard } from './chart-card';

const pie = (values: number[]): ChartSpec => ({
  type: 'pie',
  title: 'Visitors',
  categories: values.map((_, index) => `Country ${index + 1}`),
  series: [{ name: 'All', values }],
});

// Without layout a test DOM reports a width of 0, and the sketch draws its line only above 0. A
// fixed width stands in for the measuring.
beforeEach(() => {
  vi.spyOn(HTMLElement.prototype, 'offsetWidth', 'get').mockReturnValue(334);
});
// Restoring mocks leaves fake timers in place, so the clock is set back separately for the next
// test.
afterEach(() => {
  vi.restoreAllMocks();
  vi.useRealTimers();
});

const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }));

it('shows a chart only once it is no longer being made', () => {
  vi.useFakeTimers();
  // The sketch's line is a polyline, so this count tells whether the cover is still mounted.
  const drawings = () => document.querySelectorAll('svg polyline').length;
  const { rerender } = render(<ChartCard chart={pie([3, 1])} pending />);
  expect(screen.getByText('Plotting…')).toBeTruthy();
  expect(screen.queryByRole('button')).toBeNull();
  expect(drawings()).toBe(1);

  rerender(<ChartCard chart={pie([3, 1])} />);
  expect(screen.getByRole('img', { name: 'Visitors: Total 4' })).toBeTruthy();
  // The cover stays for a moment after the chart has come. 500 ms must be longer than
  // `COVER_LEAVE_MS`, and `act` lets React apply the removal.
  act(() => vi.advanceTimersByTime(500));
  expect(drawings()).toBe(0);
});

it('turns over into its numbers and back', () => {
  render(<ChartCard chart={pie([3, 1])} />);
  press('Show table');
  // The cells' texts run together: 3 of 4 is 75%, 1 of 4 is 25%, so "1375%" is the end of "Country
  // 1", then 3, then 75%.
  expect(screen.getByLabelText('Visitors, table').textContent).toBe('AllShareCountry 1375%Country 2125%');
  press('Show chart');
  expect(screen.getByRole('img', { name: 'Visitors: Total 4' })).toBeTruthy();
});

it('forgets the slice that stood out when it has gone', () => {
  const { rerender } = render(<ChartCard chart={pie([3, 1, 2])} />);
  // 2 of 6 is 33%. This slice has index 2, which no longer exists once two values are left.
  press('Country 3, 2, 33%');
  expect(screen.getByRole('img', { name: 'Visitors: Country 3 2, 33%' })).toBeTruthy();
  rerender(<ChartCard chart={pie([3, 1])} />);
  expect(screen.getByRole('img', { name: 'Visitors: Total 4' })).toBeTruthy();
});

it('still shows rows when the chart loses many while its table is scrolled far down', () => {
  const bars = (count: number): ChartSpec => ({
    type: 'bar',
    title: 'Days',
    categories: Array.from({ length: count }, (_, index) => `Day ${index + 1}`),
    series: [{ name: 'All', values: Array.from({ length: count }, () => 1) }],
  });
  const { rerender } = render(<ChartCard chart={bars(300)} />);
  press('Show table');
  // Climbs from the cell to its row and on to the element that scrolls.
  const rows = screen.getByText('Day 1').closest('[role=row]')?.parentElement?.parentElement as HTMLElement;
  rows.scrollTop = 9000;
  fireEvent.scroll(rows);
  // Day 1 being gone proves that the table renders just the rows near the scroll place, without
  // which the next check would mean little.
  expect(screen.queryByText('Day 1')).toBeNull();

  rerender(<ChartCard chart={bars(40)} />);
  expect(screen.getByText('Day 40')).toBeTruthy();
});
