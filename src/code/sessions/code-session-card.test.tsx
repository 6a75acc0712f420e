/*
 * Follows one card from asked to working under fake timers, with a store in place of the followed
 * session. Taps that come too soon after the card has changed must do nothing, while later ones
 * start or open the session.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { expect, it, vi } from 'vitest';

import { createStore, useStore } from '@/foundation/store';

import type { CodeSession } from './code-session';
import { CodeSessionCard } from './code-session-card';

const session = createStore<CodeSession>({ id: 's', title: 'Ferries', state: 'asked', computer: null, url: 'dovracode://threads/s' });

vi.mock('convex/react', () => ({ useConvex: () => null }));
vi.mock('./use-session-face', () => ({ useSessionFace: () => 'F', SESSION_FACE: 30 }));
vi.mock('./use-code-sessions', () => ({
  useCodeSession: () => useStore(session),
  useCodeSessionAnswers: () => ({
    start: () => {
      // Starting changes the state at once, so the Open button takes the place of Start.
      session.set((now) => ({ ...now, state: 'working' }));
      return Promise.resolve({ ok: true });
    },
  }),
}));
vi.mock('@/platform/drawn-top', () => ({ tellDrawnTop: (_view: object, tell: (top: number) => void) => tell(100) }));
const open = vi.hoisted(() => vi.fn());
vi.mock('./open-session', () => ({ openSession: open }));

it('starts what has stood there with a double tap, and does not open with its second half, which meets another button', async () => {
  vi.useFakeTimers();
  render(<CodeSessionCard phase={{ taskId: 's' }} />);
  await act(() => vi.advanceTimersByTimeAsync(500));
  // The change comes after the card has stood for 500 ms, and the tap follows 60 ms later. That
  // tap must not start anything.
  act(() => session.set((now) => ({ ...now, model: 'Another' })));
  await act(() => vi.advanceTimersByTimeAsync(60));
  fireEvent.click(screen.getByRole('button', { name: 'Start' }));
  expect(session.get().state).toBe('asked');
  await act(() => vi.advanceTimersByTimeAsync(500));
  // The async `act` also waits for the promise that `start` gives.
  await act(async () => void fireEvent.click(screen.getByRole('button', { name: 'Start' })));
  await act(() => vi.advanceTimersByTimeAsync(200));
  // Only 200 ms have passed since the start, so this click counts as the second half of the double
  // tap. After 500 ms more, the same click opens the session.
  fireEvent.click(screen.getByRole('button', { name: 'Open' }));
  expect(open).not.toHaveBeenCalled();
  await act(() => vi.advanceTimersByTimeAsync(500));
  fireEvent.click(screen.getByRole('button', { name: 'Open' }));
  expect(open).toHaveBeenCalledOnce();
  vi.useRealTimers();
});
