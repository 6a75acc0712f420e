/*
 * Checks that shutting a thread empties the store of the pull request in view.
 */
import { renderHook } from '@testing-library/react';
import { expect, it } from 'vitest';

import { tellShut, useShownThread } from '@/app-state/closing-with-lock';
import type { PullCard } from '@/message/pull-card';

import { pullViewer } from './pull-viewer';

it('closes with the lock of the thread that it was opened from', () => {
  // The thread must be on show before the pull request is set.
  renderHook(() => useShownThread('t', true));
  pullViewer.set({} as PullCard);
  tellShut('t');
  expect(pullViewer.get()).toBeNull();
});
