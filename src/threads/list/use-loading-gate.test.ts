import { act, renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';

import { useLoadingGate } from './use-loading-gate';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

/** When a placeholder stands, given for how long something loads. */
function shownDuring(loadMs: number) {
  const { result, rerender } = renderHook(useLoadingGate, { initialProps: true });
  const shown: number[] = [];
  for (let ms = 0; ms < 3000; ms += 50) {
    if (ms === loadMs) rerender(false);
    act(() => vi.advanceTimersByTime(0));
    if (result.current) shown.push(ms);
    act(() => vi.advanceTimersByTime(50));
  }
  return shown.length ? [shown[0], shown.at(-1)! + 50] : null;
}

test.each([
  [150, null],
  [350, [200, 700]],
  [2000, [200, 2000]],
])('a load of %i ms shows a placeholder: %j', (loadMs, shown) => {
  expect(shownDuring(loadMs)).toEqual(shown);
});
