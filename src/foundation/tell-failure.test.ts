import { afterEach, expect, it, vi } from 'vitest';

import { tellFailure } from './tell-failure';

const showAlert = vi.hoisted(() => vi.fn());
vi.mock('@/platform/alert', () => ({ showAlert }));

afterEach(() => vi.useRealTimers());

it('tells of a deleted thread once for all that has waited in it', () => {
  vi.useFakeTimers();
  const fail = () => tellFailure("Couldn't save your edit", new Error('Uncaught Error: Thread not found'));
  fail();
  fail();
  tellFailure("Couldn't send your message", new Error('Too long.'));
  expect(showAlert.mock.calls).toEqual([
    ["Couldn't save your edit", 'That thread is gone — someone deleted it already.'],
    ["Couldn't send your message", 'Too long.'],
  ]);
  vi.advanceTimersByTime(4000);
  fail();
  expect(showAlert).toHaveBeenCalledTimes(3);
});
