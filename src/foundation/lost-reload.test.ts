import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { appState } from '@/platform/app-state';

import { createLostPage } from './lost-reload';

beforeEach(() => vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] }));
afterEach(() => vi.useRealTimers());

function lostPage() {
  const began = Date.now();
  const events: string[] = [];
  const note = (name: string) => () => events.push(`${name} at ${(Date.now() - began) / 1000}`);
  return { events, ...createLostPage(note('reload'), note('given up')) };
}

it('reloads at once, then later and later, and gives up the fourth time within a minute', () => {
  vi.spyOn(appState, 'get').mockReturnValue('active');
  const { events, lost, retry } = lostPage();
  lost();
  vi.advanceTimersByTime(2000);
  lost();
  vi.advanceTimersByTime(1000);
  lost(); // While a reload waits.
  vi.advanceTimersByTime(2000);
  lost();
  vi.advanceTimersByTime(7000);
  lost();
  expect(events).toEqual(['reload at 0', 'reload at 3.5', 'reload at 11', 'given up at 12']);
  retry();
  lost();
  vi.advanceTimersByTime(61_000);
  lost();
  expect(events.slice(4)).toEqual(['reload at 12', 'reload at 12', 'reload at 73']);
});

it('waits until the app is in front', () => {
  let listener = (_: 'active' | 'background') => {};
  const state = vi.spyOn(appState, 'get').mockReturnValue('background');
  vi.spyOn(appState, 'subscribe').mockImplementation((next) => {
    listener = next;
    return () => (listener = () => {});
  });
  const { events, lost } = lostPage();
  lost();
  vi.advanceTimersByTime(90_000);
  expect(events).toEqual([]);
  state.mockReturnValue('active');
  listener('active');
  listener('active');
  expect(events).toEqual(['reload at 90']);
});
