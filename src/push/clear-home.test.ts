/*
 * Checks the order in which `clearHome` closes layers and screens, and when it gives up. Layers,
 * the question and the screens all write to one log, so its order tells what happened when.
 */
import { act, renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { useLooseWords } from '@/app-state/loose-words';
import { useLayerOpen } from '@/platform/open-layers';

import { clearHome } from './clear-home';

/**
 * `vi.mock` factories are lifted above the imports, so what they use must be hoisted as well.
 */
const app = vi.hoisted(() => ({ log: [] as string[], agrees: true }));
vi.mock('expo-router', () => ({ router: { canDismiss: () => true, dismissAll: () => app.log.push('screens') } }));
vi.mock('@/controls/agrees-to', () => ({ agreesTo: async () => (app.log.push('asked'), app.agrees) }));

/** `stays`: it asks something when it is to close, and the person doesn't answer. */
function openLayer(name: string, stays = false) {
  // A layer that yields unmounts its hook when asked to close; one that `stays` only logs its
  // name.
  const { unmount } = renderHook(() =>
    useLayerOpen(() => {
      app.log.push(name);
      if (!stays) act(unmount);
    }),
  );
  return unmount;
}

// Changes the shared object in place, as the mocks hold on to it.
beforeEach(() => void Object.assign(app, { log: [], agrees: true }));
afterEach(() => void vi.useRealTimers());

it('closes what lies on top first, and the screens last', async () => {
  openLayer('library viewer');
  openLayer('picture');
  // The array is evaluated from left to right, so the log is read after `clearHome` is done.
  expect([await clearHome(), app.log]).toEqual([true, ['picture', 'library viewer', 'screens']]);
});

it('leaves the rest as it is when a layer stays', async () => {
  vi.useFakeTimers();
  openLayer('pull request');
  const close = openLayer('half a comment', true);
  // Not awaited yet: the fake clock has to move first, and 10,000 ms is past the patience of
  // 8,000.
  const cleared = clearHome();
  await vi.advanceTimersByTimeAsync(10_000);
  expect([await cleared, app.log]).toEqual([false, ['half a comment']]);
  // Takes the layer away, so that the next test doesn't find it on top.
  close();
});

it('asks before words go that are nowhere else', async () => {
  const field = renderHook(useLooseWords, { initialProps: true });
  app.agrees = false;
  expect([await clearHome(), app.log]).toEqual([false, ['asked']]);
  app.agrees = true;
  expect([await clearHome(), app.log]).toEqual([true, ['asked', 'asked', 'screens']]);
  field.rerender(false);
  // Three entries from before and one more `screens`: nothing was asked this time.
  expect([await clearHome(), app.log.length]).toEqual([true, 4]);
});
