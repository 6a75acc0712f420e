import { act, renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import {
  forgetAllKeys,
  forgetKey,
  holdKey,
  readKey,
  readPlaintext,
  rememberPlaintext,
  useIsThreadOpen,
} from './thread-keys';

const KEY = new Uint8Array(32);
const MINUTE = 60_000;

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  forgetAllKeys();
  vi.useRealTimers();
});

it('closes a thread whose key was not used for half an hour', () => {
  const { result } = renderHook(() => useIsThreadOpen('a'));
  act(() => holdKey('a', KEY));
  act(() => void vi.advanceTimersByTime(29 * MINUTE));
  expect(readKey('a')).toBe(KEY);
  act(() => void vi.advanceTimersByTime(29 * MINUTE));
  expect(result.current).toBe(true);
  act(() => void vi.advanceTimersByTime(MINUTE));
  expect(result.current).toBe(false);
  expect(vi.getTimerCount()).toBe(0);
});

it('keeps no plain text once a thread closes', () => {
  holdKey('a', KEY);
  holdKey('b', KEY);
  rememberPlaintext('sealed', 'plain');
  forgetKey('unknown');
  expect(readPlaintext('sealed')).toBe('plain');
  forgetKey('a');
  expect(readPlaintext('sealed')).toBeUndefined();
  expect(readKey('b')).toBe(KEY);
});
