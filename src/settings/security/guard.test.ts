import { act, renderHook } from '@testing-library/react';
import { createElement, type PropsWithChildren } from 'react';
import { beforeEach, expect, it, vi } from 'vitest';

import { SettingsNavProvider, type SettingsNav } from '@/kit/pages/settings-nav';

import { useGuard } from './guard';

interface Handlers {
  onNeedsReverification: (check: { complete: () => void; cancel: () => void; level: string }) => void;
}

const alerts: string[] = [];

vi.mock('@/platform/alert', () => ({ showAlert: (title: string) => alerts.push(title) }));
// Each action wants a check once it has answered.
vi.mock('@clerk/expo', () => ({
  useReverification:
    (_call: unknown, { onNeedsReverification }: Handlers) =>
    async (action: () => Promise<unknown>) => {
      await action();
      await new Promise<void>((complete, refuse) =>
        onNeedsReverification({ complete, cancel: () => refuse(new Error('Cancelled')), level: 'first_factor' }),
      );
      return 'done';
    },
}));

beforeEach(() => void (alerts.length = 0));

/** The guard of a page, which is drawn for a while after it was left. */
function openPage() {
  let path = ['page'];
  const wrapper = ({ children }: PropsWithChildren) =>
    createElement(SettingsNavProvider, { value: { path } as unknown as SettingsNav }, children);
  const page = renderHook(() => useGuard('page', "Couldn't do it"), { wrapper });
  const leave = () => {
    path = [];
    page.rerender();
  };
  return { ...page, leave };
}

it('goes on once the person is known', async () => {
  const { result } = openPage();
  const run = result.current.run(async () => {});
  await act(async () => {});
  expect(result.current.check).toEqual({ level: 'first_factor' });
  await act(async () => result.current.verified());
  await expect(run).resolves.toBe('done');
  expect([result.current.check, alerts]).toEqual([null, []]);
});

it.each(['leave', 'unmount'] as const)('gives up, and says so, when a check is wanted after %s', async (way) => {
  const { result, ...page } = openPage();
  let answer = () => {};
  const run = result.current.run(() => new Promise<void>((resolve) => void (answer = resolve)));
  page[way]();
  answer();
  await act(() => expect(run).rejects.toThrow('Cancelled'));
  expect(alerts).toEqual(["Couldn't do it"]);
});
