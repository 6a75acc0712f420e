import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { ApprovalCard } from './approval-card';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

it('does not take the second tap of a double tap for the next command, which has moved into its place', () => {
  const answer = vi.fn();
  const cards = (isFirstAnswered: boolean) => (
    <>
      <ApprovalCard approval={{ kind: 'command', detail: 'ls', answered: isFirstAnswered }} answerable answer={() => answer('ls')} />
      <ApprovalCard approval={{ kind: 'command', detail: 'rm', answered: false }} answerable answer={() => answer('rm')} />
    </>
  );
  const approve = () => screen.getAllByRole('button', { name: 'Approve' });
  const { rerender } = render(cards(false));
  act(() => void vi.advanceTimersByTime(1000));
  fireEvent.click(approve()[0]!);
  rerender(cards(true));
  act(() => void vi.advanceTimersByTime(200));
  fireEvent.click(approve().at(-1)!);
  expect(answer.mock.calls).toEqual([['ls']]);
  act(() => void vi.advanceTimersByTime(400));
  fireEvent.click(approve().at(-1)!);
  expect(answer.mock.calls).toEqual([['ls'], ['rm']]);
});
