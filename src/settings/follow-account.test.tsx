import { act, renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { appState } from '@/platform/app-state';

import { useFollowedAccount } from './follow-account';

const { reload, nav } = vi.hoisted(() => ({ reload: vi.fn(async () => {}), nav: { path: [] as string[] } }));

vi.mock('@clerk/expo', () => {
  const kit = { user: { reload } };
  return { useClerk: () => kit };
});
vi.mock('@/kit/pages/settings-nav', () => ({ useSettingsNav: () => nav }));

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

it('asks for the account only while it can be seen, and at once when the person comes back to the app', () => {
  let state: 'active' | 'background' = 'active';
  let listener = (_: typeof state) => {};
  vi.spyOn(appState, 'get').mockImplementation(() => state);
  vi.spyOn(appState, 'subscribe').mockImplementation((next) => {
    listener = next;
    return () => (listener = () => {});
  });
  const { rerender } = renderHook(() => useFollowedAccount());
  /** How often it is asked for in a minute on this page. */
  const minuteAt = (...path: string[]) => {
    nav.path = path;
    rerender();
    reload.mockClear();
    act(() => void vi.advanceTimersByTime(60_000));
    return reload.mock.calls.length;
  };
  const turn = (to: typeof state) => act(() => listener((state = to)));

  expect(minuteAt()).toBeGreaterThan(1);
  expect(minuteAt('general')).toBe(0);
  expect(minuteAt('account', 'account/emails')).toBeGreaterThan(1);
  turn('background');
  expect(minuteAt('account')).toBe(0);
  turn('active');
  expect(reload).toHaveBeenCalledOnce();
});
