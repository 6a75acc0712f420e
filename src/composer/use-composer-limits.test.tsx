import { renderHook } from '@testing-library/react';
import { beforeEach, expect, it, vi } from 'vitest';

import type { Notice } from '@/attachments/notice';
import { useComposerLimits } from './use-composer-limits';

const { billing } = vi.hoisted(() => ({ billing: { limits: {} as object } }));
vi.mock('@/billing/use-billing', () => ({ useReadyBilling: () => billing }));

const warn = (threshold: number) => ({ pot: 'session', threshold, resetsAt: null });
const say = vi.fn();
beforeEach(() => say.mockReset());

const follow = (notice: Notice | null = null) =>
  renderHook((props) => useComposerLimits({ ...props, say }), { initialProps: { notice } });

it('shows each warning once, when no other notice is shown', () => {
  billing.limits = { planId: 'tolvi', warning: warn(75) };
  const composer = follow({ message: 'Something else' });
  expect(say).not.toHaveBeenCalled();
  composer.rerender({ notice: null });
  const shown = { message: 'You’ve used 75% of this session', tone: 'limit', action: 'upgrade', upgradeReason: 'general' };
  expect(say.mock.calls).toEqual([[shown]]);
  composer.unmount();

  follow();
  expect(say).toHaveBeenCalledTimes(1);
  // The top plan has nothing above it.
  billing.limits = { planId: 'velmar_max', warning: warn(90) };
  follow();
  expect(say).toHaveBeenLastCalledWith({ message: 'You’ve used 90% of this session', tone: 'limit' });
});

it('keeps a warning back while a limit is used up', () => {
  billing.limits = { planId: 'tolvi', warning: warn(95), block: { reason: 'session_exhausted' } };
  const { rerender } = follow();
  expect(say).not.toHaveBeenCalled();
  billing.limits = { planId: 'tolvi', warning: warn(95) };
  rerender({ notice: null });
  expect(say).toHaveBeenCalledTimes(1);
});

it('locks uploads that are used up, and none that are not counted', () => {
  billing.limits = { uploads: { remaining: 0, included: 5, nextResetAt: 1 } };
  expect(follow().result.current.uploadsLocked).toBe(true);
  billing.limits = {};
  expect(follow().result.current).toEqual({ uploads: null, uploadsLocked: false });
});
