import { act, fireEvent, render, screen } from '@testing-library/react';
import { expect, it, vi } from 'vitest';

import type { CodeAsk } from './code-ask';
import { CodeAskCard } from './code-ask-card';

const answer = vi.hoisted(() => vi.fn());
vi.mock('convex/react', () => ({ useConvex: () => null }));
vi.mock('@/platform/drawn-top', () => ({ tellDrawnTop: (_view: object, tell: (top: number) => void) => tell(100) }));
vi.mock('./answer-code-ask', () => ({ answerCodeAsk: answer }));

const ASK: CodeAsk = { taskId: 't', id: 'a', ask: 'a', session: 'Ferries', computer: 'Mac', sending: false, kind: 'approval', what: 'command', detail: 'ls' };

it('keeps a command that couldn’t be approved, says why, and takes another press', async () => {
  vi.useFakeTimers();
  let refuse = (_: object) => {};
  answer.mockReturnValue(new Promise((resolve) => (refuse = resolve)));
  render(<CodeAskCard ask={ASK} threadId={null} />);
  const approve = () => screen.getByRole('button', { name: 'Approve' });
  await act(() => vi.advanceTimersByTimeAsync(1000));
  fireEvent.click(approve());
  await act(() => vi.advanceTimersByTimeAsync(1000));
  expect(approve().getAttribute('aria-disabled')).toBe('true');
  await act(async () => refuse({ ok: false, message: 'No connection.' }));
  screen.getByText('No connection.');
  fireEvent.click(approve());
  expect(answer).toHaveBeenCalledTimes(2);
  vi.useRealTimers();
});

it('takes another press for a command whose computer didn’t take the last one', async () => {
  answer.mockClear();
  vi.useFakeTimers();
  render(<CodeAskCard ask={{ ...ASK, id: 'b', error: 'The computer was busy.' }} threadId={null} />);
  screen.getByText('The computer was busy.');
  await act(() => vi.advanceTimersByTimeAsync(1000));
  fireEvent.click(screen.getAllByRole('button', { name: 'Approve' }).at(-1)!);
  expect(answer).toHaveBeenCalledOnce();
  vi.useRealTimers();
});
