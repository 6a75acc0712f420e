import { act, renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';

import { tellShut } from '@/app-state/closing-with-lock';
import type { ThreadSummary } from '@/thread-data/thread-summaries';

import { useMenuDeps } from './menu-deps';

const { client, removeLock, showAlert } = vi.hoisted(() => ({
  client: { connectionState: () => ({ isWebSocketConnected: true }) },
  removeLock: vi.fn(),
  showAlert: vi.fn(),
}));
vi.mock('@clerk/expo', () => ({ getClerkInstance: vi.fn() }));
vi.mock('convex/react', async (original) => ({ ...(await original<object>()), useConvex: () => client }));
vi.mock('@/locked/unlock', () => ({ removeLock }));
vi.mock('@/platform/alert', () => ({ showAlert, dropAlerts: vi.fn() }));

test('a lock that is asked twice to go, and stays, is told of once', async () => {
  let refuse!: (error: Error) => void;
  removeLock.mockReturnValue(new Promise((_, reject) => (refuse = reject)));
  showAlert.mockImplementation((_title, _message, buttons) => buttons?.[1]?.onPress());
  const { result } = renderHook(() => useMenuDeps([], () => {}));
  const thread = { id: 'locked' } as ThreadSummary;
  result.current.deps.requestRemoveLock(thread);
  result.current.deps.requestRemoveLock(thread);
  await vi.waitFor(() => expect(removeLock).toHaveBeenCalledOnce());
  refuse(new Error('Wait for the reply to finish.'));
  const told = () => showAlert.mock.calls.filter(([title]) => title === "Couldn't remove the lock");
  await vi.waitFor(() => expect(told()).toHaveLength(1));
  await new Promise((resolve) => setTimeout(resolve, 20));
  expect(told()).toHaveLength(1);
});

test('nobody reads on the name of a thread that another device locks, whichever thread is on screen', () => {
  const { result } = renderHook(() => useMenuDeps([], () => {}));
  act(() => result.current.deps.requestRename({ id: 'diary', title: 'Low water' } as ThreadSummary));
  act(() => tellShut('other'));
  expect(result.current.element).toBeTruthy();
  act(() => tellShut('diary'));
  expect(result.current.element).toBeNull();
});
