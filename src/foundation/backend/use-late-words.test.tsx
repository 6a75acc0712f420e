import { act, renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { LATE_MS, useLateWords } from './use-late-words';

const connection = vi.hoisted(() => ({ isThere: true, changed: () => {} }));

vi.mock('convex/react', () => {
  const client = {
    connectionState: () => ({ isWebSocketConnected: connection.isThere }),
    subscribeToConnectionState(listener: () => void) {
      connection.changed = listener;
      return () => {};
    },
  };
  return { useConvex: () => client };
});

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

it('blames the connection for a long wait only while there is none', () => {
  const { result } = renderHook(() => useLateWords());
  const turn = (isThere: boolean) =>
    act(() => {
      connection.isThere = isThere;
      connection.changed();
    });
  act(() => void vi.advanceTimersByTime(LATE_MS * 3));
  expect(result.current).toBeNull();
  turn(false);
  expect(result.current).toContain("couldn't reach Korvu");
  turn(true);
  expect(result.current).toBeNull();
});
