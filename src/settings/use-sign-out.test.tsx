import { act, renderHook } from '@testing-library/react';
import { beforeEach, expect, it, vi } from 'vitest';

import { useSignOut } from './use-sign-out';

const { steps, step, kit } = vi.hoisted(() => {
  const steps: string[] = [];
  const step = (name: string) => async () => void steps.push(name);
  return { steps, step, kit: { client: { removeSessions: vi.fn(step('end the session')) }, signOut: step('sign out') } };
});
const alerts: { title: string; buttons?: { text: string; onPress?: () => void }[] }[] = [];

vi.mock('@clerk/expo', () => ({ useClerk: () => kit }));
vi.mock('convex/react', () => ({ useConvex: () => ({}) }));
vi.mock('@/push/push-token', () => ({ forgetPushToken: step('forget push'), registerPushToken: step('register push') }));
vi.mock('@/activities/live-activity', () => ({ forgetActivity: step('forget activity'), resumeActivity: step('resume activity') }));
vi.mock('@/platform/alert', () => ({
  showAlert: (title: string, _message: string, buttons?: never) => alerts.push({ title, buttons }),
}));

const leave = async () => {
  const { result } = renderHook(() => useSignOut());
  result.current.confirm();
  await act(async () => alerts[0]?.buttons?.find(({ text }) => text === 'Sign out')?.onPress?.());
  return result.current;
};

beforeEach(() => {
  steps.length = 0;
  alerts.length = 0;
});

it('leaves the notifications and activities before the account, once the person has said so', async () => {
  const { busy } = await leave();
  expect(steps).toEqual(['forget push', 'forget activity', 'end the session', 'sign out']);
  expect(busy).toBe(false);
});

it('stays signed in, with notifications and activities, until the service has let go', async () => {
  kit.client.removeSessions.mockRejectedValueOnce(new Error('offline'));
  const { busy } = await leave();
  expect(steps).toEqual(['forget push', 'forget activity', 'register push', 'resume activity']);
  expect(alerts[1]?.title).toBe("Couldn't sign out");
  expect(busy).toBe(false);
});

it('gives up when a dead connection holds the answer', async () => {
  vi.useFakeTimers();
  kit.client.removeSessions.mockReturnValueOnce(new Promise(() => {}));
  const { result } = renderHook(() => useSignOut());
  result.current.confirm();
  await act(async () => alerts[0]?.buttons?.find(({ text }) => text === 'Sign out')?.onPress?.());
  expect(result.current.busy).toBe(true);
  await act(() => vi.advanceTimersByTimeAsync(40_000));
  vi.useRealTimers();
  expect(result.current.busy).toBe(false);
  expect(alerts[1]?.title).toBe("Couldn't sign out");
});
