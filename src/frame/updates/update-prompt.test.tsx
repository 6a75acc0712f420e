/*
 * Checks when the prompt opens the update sheet by itself, with a mocked router, fake timers and
 * the real shared state for updates and calls. Time is advanced to one millisecond before the
 * limit and then over it, which pins both the delay and its restart.
 */
import { act, render } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';

import { NO_UPDATE, updateState, type AppUpdate } from '@/app-state/app-update';
import { beginVoiceCall, clearVoiceCall, setVoiceExpanded } from '@/app-state/voice-call';

import { UpdatePrompt } from './update-prompt';

/**
 * A changed path reaches the component only with its next render, hence the rerender in the test.
 */
const route = vi.hoisted(() => ({ path: '/', router: { push: vi.fn() } }));
vi.mock('expo-router', () => ({ usePathname: () => route.path, router: route.router }));

afterEach(() => vi.useRealTimers());

// The last column is the number of times that the sheet should be opened.
it.each<[string, Partial<AppUpdate>, string, number]>([
  ['an update', { phase: 'available' }, '/', 1],
  ['an update on its own sheet', { phase: 'available' }, '/update', 0],
  ['a failed one', { phase: 'failed' }, '/', 0],
  ['a rehearsed one', { phase: 'available', demo: 'update' }, '/', 0],
])('opens the sheet for %s: %o at %s', (_, update, path, times) => {
  vi.useFakeTimers();
  route.router.push.mockReset();
  route.path = path;
  updateState.set(NO_UPDATE);
  const view = render(<UpdatePrompt />);
  act(() => updateState.set({ ...NO_UPDATE, ...update }));
  vi.advanceTimersByTime(1199);
  // The person goes on to another screen: their wait begins anew.
  if (path === '/') route.path = '/settings';
  view.rerender(<UpdatePrompt />);
  vi.advanceTimersByTime(1199);
  expect(route.router.push).not.toHaveBeenCalled();
  // Completes 1200 ms since the change of screen, though 2399 have passed since the update
  // appeared.
  vi.advanceTimersByTime(1);
  expect(route.router.push.mock.calls.map(([{ pathname }]) => pathname)).toEqual(Array(times).fill('/update'));
});

it('waits until no call fills the screen', () => {
  vi.useFakeTimers();
  route.router.push.mockReset();
  beginVoiceCall(null);
  updateState.set({ ...NO_UPDATE, phase: 'available' });
  render(<UpdatePrompt />);
  vi.advanceTimersByTime(10_000);
  expect(route.router.push).not.toHaveBeenCalled();
  // The ten seconds during the call don't count: the full delay begins once the call is out of the
  // way.
  act(() => setVoiceExpanded(false));
  vi.advanceTimersByTime(1200);
  expect(route.router.push).toHaveBeenCalledOnce();
  // The call lives in shared state that outlasts this test, so it is ended here.
  act(clearVoiceCall);
});
