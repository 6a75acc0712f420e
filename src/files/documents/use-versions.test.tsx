import { act, renderHook } from '@testing-library/react';
import { expect, it, vi } from 'vitest';

import { LostLine } from '@/foundation/backend/line';
import { showAlert } from '@/platform/alert';

import { useVersions } from './use-versions';

const line = vi.hoisted(() => ({ isWebSocketConnected: true, answer: (_: unknown) => {}, restore: vi.fn(async () => {}) }));
vi.mock('@/platform/alert', () => ({ showAlert: vi.fn(), dropAlerts: vi.fn() }));
vi.mock('@/foundation/backend/live-query', () => ({ useLiveQuery: () => undefined }));
vi.mock('convex/react', () => {
  const client = {
    connectionState: () => line,
    subscribeToConnectionState: () => () => {},
    query: () => new Promise((resolve) => (line.answer = resolve)),
    mutation: line.restore,
  };
  return { useConvex: () => client };
});

const FIRST = { id: 'v1', number: 1, by: 'assistant', how: 'written', createdAt: 0, title: 'Tea', content: 'one' } as const;

it('shows an earlier version in its time only, and says what the line refuses', async () => {
  const { result } = renderHook(() => useVersions('document', 'one'));
  act(() => result.current.show(FIRST));
  // What is written in the meantime asks for the latest.
  act(() => result.current.showLatest());
  await act(async () => line.answer(FIRST));
  expect(result.current.shown).toBeNull();

  act(() => result.current.show(FIRST));
  await act(async () => line.answer(FIRST));
  expect(result.current.shown).toEqual(FIRST);

  line.restore.mockRejectedValueOnce(new LostLine(false));
  await act(async () => result.current.restore());
  expect(showAlert).toHaveBeenLastCalledWith("Couldn't restore that version", expect.stringContaining('Check your connection'));
  expect(result.current).toMatchObject({ shown: FIRST, restoring: false });

  vi.useFakeTimers();
  line.isWebSocketConnected = false;
  act(() => result.current.show({ ...FIRST, id: 'v2' }));
  await act(() => vi.advanceTimersByTimeAsync(4000));
  vi.useRealTimers();
  expect(showAlert).toHaveBeenLastCalledWith("Couldn't open that version", expect.stringContaining('Check your connection'));
});
