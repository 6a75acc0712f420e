/*
 * Mounts the suggestion card with a mocked client and a mocked thread host, then taps its buttons
 * to see which taps get through. Both tests share the hoisted `mutation` and `openProject` mocks,
 * so calls recorded by the first are still there when the second begins.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { expect, it, vi } from 'vitest';

import { ProjectSuggestion } from './project-suggestion';

const { openProject, mutation } = vi.hoisted(() => ({ openProject: vi.fn(), mutation: vi.fn(() => Promise.resolve()) }));
vi.mock('convex/react', () => ({ useConvex: () => ({ mutation }) }));
vi.mock('@/app-state/thread-host', () => ({ threadHost: () => ({ openProject }) }));
vi.mock('@/code/computer-request/requests-context', () => ({ useComputerRequests: () => ({}) }));

const suggested = { kind: 'projectSuggestion', call: 'c', name: 'Moving' } as const;

it('starts a project with a double tap, and stays in the thread', async () => {
  vi.useFakeTimers();
  const { rerender } = render(<ProjectSuggestion phase={suggested} messageId="m" live={false} />);
  await act(async () => void fireEvent.click(screen.getByRole('button', { name: 'Start project' })));
  rerender(<ProjectSuggestion phase={{ ...suggested, decision: 'accepted', projectId: 'p' }} messageId="m" live={false} />);
  const open = () => fireEvent.click(screen.getByRole('button', { name: 'Open project' }));
  open();
  expect(openProject).not.toHaveBeenCalled();
  // The tap before this came at the same moment as the one that started the project, so it did not
  // count. Half a second on the fake clock makes the next tap a separate one.
  vi.advanceTimersByTime(500);
  open();
  expect(openProject).toHaveBeenCalledWith('p');
  vi.useRealTimers();
});

it('starts a project once for who comes back before there is a connection', () => {
  mutation.mockClear();
  // A promise that never settles keeps the first press pending after the unmount. The second mount
  // begins with fresh state, so only the press name shared by both visits can hold back another
  // call.
  mutation.mockImplementation(() => new Promise(() => {}));
  for (let visit = 0; visit < 2; visit += 1) {
    const { unmount } = render(<ProjectSuggestion phase={suggested} messageId="m" live={false} />);
    fireEvent.click(screen.getByRole('button', { name: 'Start project' }));
    unmount();
  }
  expect(mutation).toHaveBeenCalledTimes(1);
});
