import { act, renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { usePaced } from './use-paced';

beforeEach(() => vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'performance'] }));
afterEach(() => vi.useRealTimers());

it('keeps a line until it can be read, then shows the latest', () => {
  const { result, rerender } = renderHook((line: string) => usePaced(line), { initialProps: '' });
  const wait = (ms: number) => act(() => vi.advanceTimersByTime(ms));
  rerender('A');
  expect(result.current).toBe('A');
  wait(400);
  rerender('B');
  wait(600);
  rerender('C');
  wait(499);
  expect(result.current).toBe('A');
  wait(1);
  expect(result.current).toBe('C');
});
