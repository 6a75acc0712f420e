/*
 * Draws a group of twenty running sessions with fake timers. One test counts how often rows are
 * drawn while their clocks run; the other presses a row with a thread, where that chooses the
 * session, and without one, where it opens it.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import type { CodeSession } from './code-session';
import { CodeSessionGroup } from './code-session-group';
import { sessionLabel } from './session-label';

const SESSIONS = Array.from({ length: 20 }, (_, index): CodeSession => {
  const id = String(index);
  return { id, title: `Bed ${id}`, state: 'working', computer: null, startedAt: Date.now(), steps: ['Digging'], url: `dovracode://threads/${id}` };
});
const PHASES = SESSIONS.map(({ id }) => ({ taskId: id }));

// Each call gives a new map, but the sessions in it stay the same objects.
vi.mock('./use-code-sessions', () => ({ useCodeSessions: () => new Map(SESSIONS.map((session) => [session.id, session])) }));
vi.mock('./use-session-face', () => ({ useSessionFace: () => null, SESSION_FACE: 30 }));
// Each row asks for its label whenever it is drawn.
vi.mock('./session-label', () => ({ sessionLabel: vi.fn(({ title }: { title: string }) => title) }));

const open = vi.hoisted(() => vi.fn());
vi.mock('./open-session', () => ({ openSession: open }));

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  // Unmounts while the timers are still fake, so that the rows clear their timers with the same
  // clock that set them.
  cleanup();
  vi.useRealTimers();
});

it('draws nothing but the times anew while twenty sessions run', () => {
  render(<CodeSessionGroup phases={PHASES} threadId={null} />);
  act(() => void vi.advanceTimersByTime(1000));
  // Calls of the mocked label stand for drawn rows. The count is taken after a second, so the
  // first drawing isn't held against the group.
  const drawn = vi.mocked(sessionLabel).mock.calls.length;
  const before = screen.getAllByText(/^\d+s$/).map(({ textContent }) => textContent);
  act(() => void vi.advanceTimersByTime(5000));
  // The times have to move on, or a group that stood still would pass as well.
  expect(screen.getAllByText(/^\d+s$/).map(({ textContent }) => textContent)).not.toEqual(before);
  expect(vi.mocked(sessionLabel).mock.calls).toHaveLength(drawn);
});

it('chooses a session for the next message with a press, takes it back with another, and opens it where there is no thread', () => {
  const { rerender } = render(<CodeSessionGroup phases={PHASES} threadId="t" />);
  const row = () => screen.getByRole('button', { name: 'Bed 3' });
  fireEvent.click(row());
  // The second tap of two.
  fireEvent.click(row());
  // Two clicks came without any time between them, and the row is still chosen: the second didn't
  // take the choice back.
  expect(row().getAttribute('aria-pressed')).toBe('true');
  // Lets enough time pass for the next click to count as a press of its own.
  vi.advanceTimersByTime(1000);
  fireEvent.click(row());
  expect(row().getAttribute('aria-pressed')).toBe('false');
  // The context menu event opens the session even where there is a thread, and leaves the choice
  // as it was.
  fireEvent.contextMenu(row());
  expect([open.mock.calls, row().getAttribute('aria-pressed')]).toEqual([[['dovracode://threads/3']], 'false']);
  rerender(<CodeSessionGroup phases={PHASES} threadId={null} />);
  vi.advanceTimersByTime(1000);
  fireEvent.click(row());
  // One opening came from the context menu, the other from the press without a thread.
  expect(open).toHaveBeenCalledTimes(2);
});
