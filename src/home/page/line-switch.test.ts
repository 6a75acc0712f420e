/*
 * Renders the hook under fake timers and reads each result as the current words, the leaving words
 * and the number of switches.
 */
import { act, renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { LEAVE_MS, useLineSwitch, lineWords } from './line-switch';

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

const line = (text: string, temporary = false) => ({ parts: [{ text, isName: false }], temporary });

it('lets the old words leave only when the kind of chat changes, and drops them once they have', () => {
  const { result, rerender } = renderHook(useLineSwitch, { initialProps: line('Hiya, there') });
  const seen = () => {
    const { current, leaving, switches } = result.current;
    return [lineWords(current), leaving && lineWords(leaving), switches];
  };

  rerender(line('Hiya, Ana'));
  expect(seen()).toEqual(['Hiya, Ana', null, 0]);
  rerender(line('Leave no trace.', true));
  expect(seen()).toEqual(['Leave no trace.', 'Hiya, Ana', 1]);

  // The second switch comes at 339 of 340 ms. It replaces what is leaving and restarts the wait,
  // so 'Leave no trace.' is still there 339 ms later and goes one millisecond after that. A timer
  // left over from the first switch would have cleared it early.
  act(() => vi.advanceTimersByTime(LEAVE_MS - 1));
  rerender(line('Yo, Ana'));
  act(() => vi.advanceTimersByTime(LEAVE_MS - 1));
  expect(seen()).toEqual(['Yo, Ana', 'Leave no trace.', 2]);
  act(() => vi.advanceTimersByTime(1));
  expect(seen()).toEqual(['Yo, Ana', null, 2]);
});
