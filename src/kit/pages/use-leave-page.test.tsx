/*
 * Runs `useLeavePage` under a hand-made nav and counts how often it pops.
 */
import { renderHook } from '@testing-library/react';
import type { ReactNode } from 'react';
import { expect, it, vi } from 'vitest';

import { SettingsNavProvider } from './settings-nav';
import { useLeavePage } from './use-leave-page';

it('leaves a page once, and not after its sheet was closed', () => {
  const pop = vi.fn();
  // The mocked `pop` leaves `path` unchanged, so the second `false` can only come from the hook's
  // own flag.
  const nav = { path: ['page'], push: vi.fn(), pop, replaceTop: vi.fn(), close: vi.fn() };
  const wrapper = ({ children }: { children: ReactNode }) => <SettingsNavProvider value={nav}>{children}</SettingsNavProvider>;
  const open = renderHook(() => useLeavePage('page'), { wrapper });
  expect([open.result.current.leave(), open.result.current.leave()]).toEqual([true, false]);

  const closed = renderHook(() => useLeavePage('page'), { wrapper });
  // Unmounting runs the effect's cleanup, which takes away the right to leave.
  closed.unmount();
  expect(closed.result.current.leave()).toBe(false);
  expect(pop).toHaveBeenCalledOnce();
});
