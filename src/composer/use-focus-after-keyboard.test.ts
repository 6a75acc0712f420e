import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { createFocusReport } from './use-focus-after-keyboard';

const told = vi.fn();
let focus: ReturnType<typeof createFocusReport>;
beforeEach(() => {
  vi.useFakeTimers();
  focus = createFocusReport(told);
});
afterEach(() => {
  vi.useRealTimers();
  told.mockReset();
});

it('tells of a focus with the keyboard that comes for it, whichever is heard first', () => {
  focus.focusChanged(true);
  expect(told).not.toHaveBeenCalled();
  focus.keyboardTurned(true);
  expect(told.mock.calls).toEqual([[true]]);
  focus.keyboardTurned(false);
  focus.focusChanged(false);
  expect(told.mock.calls).toEqual([[true], [false]]);
});

it('does not wait long for a keyboard that does not come', () => {
  focus.focusChanged(true);
  vi.advanceTimersByTime(120);
  expect(told.mock.calls).toEqual([[true]]);
});

it('keeps quiet about a focus that is gone at once', () => {
  focus.focusChanged(true);
  vi.advanceTimersByTime(100);
  focus.focusChanged(false);
  vi.advanceTimersByTime(1000);
  expect(told).not.toHaveBeenCalled();
});
