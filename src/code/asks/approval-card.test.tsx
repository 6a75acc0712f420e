import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { ApprovalCard } from './approval-card';

/** How far down the window the card stands. */
let top = 100;
vi.mock('@/platform/drawn-top', () => ({ tellDrawnTop: (_view: object, tell: (top: number) => void) => tell(top) }));

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

it('takes no press for a command that has only just come or moved under the finger', () => {
  const answer = vi.fn();
  render(<ApprovalCard approval={{ kind: 'command', detail: 'rm', answered: false }} answerable answer={answer} />);
  const wait = (ms: number) => act(() => void vi.advanceTimersByTime(ms));
  const press = (name = 'Approve') => {
    fireEvent.click(screen.getByRole('button', { name }));
    return answer.mock.calls.length;
  };
  wait(200);
  expect(press()).toBe(0);
  wait(400);
  top += 170;
  expect(press()).toBe(0);
  wait(200);
  expect(press('Decline')).toBe(0);
  wait(400);
  expect(press()).toBe(1);
  expect(answer).toHaveBeenCalledWith('accept');
});

it('shows the command again where it is allowed for the session', () => {
  const answer = vi.fn();
  render(
    <SafeAreaInsetsContext value={{ top: 0, right: 0, bottom: 0, left: 0 }}>
      <ApprovalCard approval={{ kind: 'command', detail: 'rm -rf build', answered: false }} answerable answer={answer} />
    </SafeAreaInsetsContext>,
  );
  act(() => void vi.advanceTimersByTime(500));
  fireEvent.click(screen.getByRole('button', { name: 'More approval options' }));
  expect(document.body.textContent.split('rm -rf build')).toHaveLength(3);
  fireEvent.click(screen.getByRole('button', { name: 'Allow for this session' }));
  act(() => void vi.advanceTimersByTime(500));
  expect(answer).toHaveBeenCalledWith('acceptForSession');
});

it('takes a key at once, which reaches what has the focus', () => {
  const answer = vi.fn();
  render(<ApprovalCard approval={{ kind: 'command', detail: 'rm', answered: false }} answerable answer={answer} />);
  const decline = screen.getByRole('button', { name: 'Decline' });
  fireEvent.keyDown(decline, { key: 'Enter' });
  fireEvent.click(decline);
  expect(answer).toHaveBeenCalledWith('decline');
});
