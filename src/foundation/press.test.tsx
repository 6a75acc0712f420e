/*
 * Checks the press response through its hooks: the spring's course, the cue and handlers that
 * outlast a redraw. The haptics module is mocked, so cues are counted and not felt.
 */
import { act, renderHook } from '@testing-library/react';
import { beforeEach, expect, it, vi } from 'vitest';

import { tap } from './haptics';
import { usePress, usePressWash } from './press';

vi.mock('./haptics', () => ({ tap: vi.fn() }));

// The mock is shared by the tests, and a count left over would break the exact ones below.
beforeEach(() => vi.mocked(tap).mockClear());

it('springs to full press and back', async () => {
  const { result } = renderHook(() => usePress());
  expect(result.current.progress.get()).toBe(0);
  act(() => result.current.handlers.onPressIn());
  // The spring takes time, so this polls until progress is within 0.005 of 1.
  await vi.waitFor(() => expect(result.current.progress.get()).toBeCloseTo(1, 2));
  act(() => result.current.handlers.onPressOut());
  await vi.waitFor(() => expect(result.current.progress.get()).toBeCloseTo(0, 2));
});

it('gives the cue unless told not to', () => {
  renderHook(() => usePress({ haptic: false })).result.current.tapped();
  expect(tap).not.toHaveBeenCalled();
  renderHook(() => usePress()).result.current.tapped();
  expect(tap).toHaveBeenCalledOnce();
});

it('keeps a wash’s handlers for its life', () => {
  const { result, rerender } = renderHook(({ washTo }) => usePressWash(washTo), { initialProps: { washTo: 1 } });
  const { handlers } = result.current;
  rerender({ washTo: 0.5 });
  expect(result.current.handlers).toBe(handlers);
});
