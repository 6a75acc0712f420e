/*
 * Checks that failures from one deleted or locked thread give a single alert within a second,
 * while other failures still get theirs. Fake timers move the clock that this window is measured
 * by.
 */
import { afterAll, beforeAll, expect, it, vi } from 'vitest';

import { tellFailure } from './tell-failure';

const showAlert = vi.hoisted(() => vi.fn());
vi.mock('@/platform/alert', () => ({ showAlert }));

beforeAll(() => void vi.useFakeTimers());
afterAll(() => void vi.useRealTimers());

it.each([
  ['deleted', 'Uncaught Error: Thread not found', 'That thread is gone — someone deleted it already.'],
  ['locked', 'This thread is locked.', 'This thread is locked.'],
])('tells once that a thread was %s for all that has waited in it', (_, message, words) => {
  // The time of the last such alert outlives a case, so the clock must first pass the 1000 ms that
  // the case before has started.
  vi.advanceTimersByTime(4000);
  showAlert.mockReset();
  // A new error each time, so the second call is held back by the time window and not for being
  // the same object.
  const fail = () => tellFailure("Couldn't save your edit", new Error(message));
  fail();
  fail();
  tellFailure("Couldn't send your message", new Error('Too long.'));
  expect(showAlert.mock.calls).toEqual([
    ["Couldn't save your edit", words],
    ["Couldn't send your message", 'Too long.'],
  ]);
  // What is pressed after that dialog fails in words of its own.
  vi.advanceTimersByTime(1000);
  fail();
  expect(showAlert).toHaveBeenCalledTimes(3);
});
