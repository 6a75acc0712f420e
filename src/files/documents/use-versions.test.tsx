import { act, renderHook } from '@testing-library/react';
import { expect, it, vi } from 'vitest';

import { showAlert } from '@/platform/alert';

import { useVersions } from './use-versions';

const line = vi.hoisted(() => ({ isWebSocketConnected: true, answer: (_: unknown) => {}, restore: vi.fn(async () => {}) }));
vi.mock('@/platform/alert', () => ({ showAlert: vi.fn(), dropAlerts: vi.fn() }));
vi.mock('@/foundation/backend/live-query', () => ({ useLiveQuery: () => undefined }));
vi.mock('convex/react', () => {
  const client = {
    connectionState: () => line,
    query: () => new Promise((resolve) => (line.answer = resolve)),
    mutation: line.restore,
  };
  return { useConvex: () => client };
});

const FIRST = { id: 'v1', number: 1, by: 'assistant', how: 'written', createdAt: 0, title: 'Tea', content: 'one' } as const;

it('shows an earlier version in its time only, and brings it back only over a connection', async () => {
  const { result } = renderHook(() => useVersions('document', 'one'));
  act(() => result.current.show(FIRST));
  // What is written in the meantime asks for the latest.
  act(() => result.current.showLatest());
  await act(async () => line.answer(FIRST));
  expect(result.current.shown).toBeNull();

  act(() => result.current.show(FIRST));
  await act(async () => line.answer(FIRST));
  expect(result.current.shown).toEqual(FIRST);

  line.isWebSocketConnected = false;
  act(() => result.current.restore());
  expect(showAlert).toHaveBeenLastCalledWith("Couldn't restore that version", expect.stringContaining('Check your connection'));
  expect(line.restore).not.toHaveBeenCalled();
  line.answer = () => {};
  act(() => result.current.show(FIRST));
  expect(showAlert).toHaveBeenLastCalledWith("Couldn't open that version", expect.stringContaining('Check your connection'));
});
