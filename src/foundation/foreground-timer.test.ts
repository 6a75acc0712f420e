/*
 * Plays leaving and returning to the app at exact moments, on a faked clock and app state.
 */
import { afterEach, expect, it, vi } from 'vitest';

import { appState } from '@/platform/app-state';

import { afterInFront } from './foreground-timer';

afterEach(() => vi.useRealTimers());

it('does not count the time behind other apps, and calls back once', () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'performance', 'Date'] });
  const state = vi.spyOn(appState, 'get').mockReturnValue('active');
  let changed = () => {};
  // Keeps the timer's own listener, so that turn() can call it until it unsubscribes.
  vi.spyOn(appState, 'subscribe').mockImplementation((listener) => {
    changed = () => listener(appState.get());
    return () => (changed = () => {});
  });
  const turn = (next: 'active' | 'background') => {
    state.mockReturnValue(next);
    changed();
  };
  const run = vi.fn();
  afterInFront(1000, run);
  vi.advanceTimersByTime(600);
  // Setting the wall clock back must not matter, as the timer measures with performance.now().
  vi.setSystemTime(Date.now() - 3_600_000);
  turn('background');
  vi.advanceTimersByTime(60_000);
  turn('active');
  // 600 of the 1000 ms have passed in front, so 400 are left.
  vi.advanceTimersByTime(399);
  expect(run).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1);
  turn('background');
  turn('active');
  vi.advanceTimersByTime(2000);
  expect(run).toHaveBeenCalledOnce();
});
