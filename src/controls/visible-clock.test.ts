/*
 * Runs the shared clock with fake intervals and a mocked app state, whose listeners the tests call
 * by hand. Together the cases pin down how many timers run, when each beat is told the time, and
 * that nothing stays subscribed after the last unmount.
 */
import { act, renderHook } from '@testing-library/react';
import { beforeEach, expect, it, vi } from 'vitest';

import { useVisibleClock } from './visible-clock';

/**
 * Hoisted because the mock's factory is moved above the imports and needs this object by then.
 */
const phone = vi.hoisted(() => ({ state: 'active', listeners: new Set<() => void>() }));
vi.mock('@/platform/app-state', () => ({
  appState: {
    get: () => phone.state,
    subscribe(listener: () => void) {
      phone.listeners.add(listener);
      return () => phone.listeners.delete(listener);
    },
  },
}));

function enter(state: string) {
  phone.state = state;
  act(() => phone.listeners.forEach((listener) => listener()));
}
const pass = (ms: number) => act(() => void vi.advanceTimersByTime(ms));

const START = Date.UTC(2026, 4, 20, 12);

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval', 'Date'] });
  vi.setSystemTime(START);
});

const MINUTE = 60_000;

it('serves all who follow the time with one timer, no faster than needed', () => {
  const minutes = Array.from({ length: 10 }, () => renderHook(() => useVisibleClock('minute')));
  const second = renderHook(() => useVisibleClock('second'));
  expect(vi.getTimerCount()).toBe(1);
  pass(MINUTE + 1000);
  expect(second.result.current).toBe(START + MINUTE + 1000);
  expect(minutes.map(({ result }) => result.current)).toEqual(Array(10).fill(START + MINUTE));

  second.unmount();
  pass(MINUTE - 1000);
  expect(minutes[0]?.result.current).toBe(START + MINUTE);
  pass(1000);
  // The second follower left at 61 s, which restarted the timer at the slower pace, so its next
  // tick comes a full minute later, at 121 s, and not at 120 s.
  expect(minutes[0]?.result.current).toBe(START + 2 * MINUTE + 1000);

  minutes.forEach(({ unmount }) => unmount());
  expect([vi.getTimerCount(), phone.listeners.size]).toEqual([0, 0]);
});

it('rests in the background and tells the time on return', () => {
  const { result, unmount } = renderHook(() => useVisibleClock('minute'));
  enter('background');
  expect(vi.getTimerCount()).toBe(0);
  vi.setSystemTime(START + 5000);
  enter('active');
  expect(result.current).toBe(START + 5000);
  unmount();
});
