import { act, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';

import { CodeBlock } from './code-block';
import { activeJob, finishHighlight } from './highlight-jobs';

const setStringAsync = vi.hoisted(() => vi.fn());
vi.mock('expo-clipboard', () => ({ setStringAsync }));
const showAlert = vi.hoisted(() => vi.fn());
vi.mock('@/platform/alert', () => ({ showAlert }));

beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
});

/** The coloured pieces of the code, which is the last text of the block. */
const pieces = (container: HTMLElement) =>
  [...([...container.querySelectorAll('[dir=auto]')].at(-1)?.querySelectorAll('span') ?? [])].map((span) => span.textContent);
const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms));

test('code is plain while it grows and coloured once it is settled, long code a moment later', async () => {
  const { container, rerender } = render(<CodeBlock code="const a" lang="ts x" settled={false} />);
  expect(pieces(container)).toEqual([]);
  rerender(<CodeBlock code={'const a\n\n'} lang="ts x" settled />);
  expect(pieces(container)).toEqual(['const']);
  expect(screen.getByText('ts')).toBeTruthy();

  rerender(<CodeBlock code={'const a\n'.repeat(350)} lang="ts" settled />);
  expect(pieces(container)).toEqual([]);
  await pass(48);
  expect(pieces(container)).toHaveLength(350);
});

test('pull-request code takes the colours of the full highlighter, and its diffs stay plain', async () => {
  const { container, rerender } = render(<CodeBlock code="let a" lang="Terminal" settled codeAnswer />);
  const job = activeJob.get();
  expect(job).toMatchObject({ text: 'let a', lang: 'shell' });
  act(() => finishHighlight(job!.id, [[2, 'red'], [5, 'blue']]));
  expect(pieces(container)).toEqual(['le', 't a']);

  rerender(<CodeBlock code="+let a" lang="DIFF" settled codeAnswer />);
  await pass(500);
  expect(pieces(container)).toEqual([]);
  expect(activeJob.get()).toBeNull();
});

test('the copy button says that it copied for a while', async () => {
  render(<CodeBlock code={'a\n\n'} settled />);
  setStringAsync.mockResolvedValue(true);
  fireEvent.click(screen.getByRole('button', { name: 'Copy code' }));
  await pass(1000);
  fireEvent.click(screen.getByRole('button', { name: 'Copied' }));
  await pass(1599);
  expect(screen.getByRole('button', { name: 'Copied' })).toBeTruthy();
  await pass(1);
  expect(setStringAsync).toHaveBeenLastCalledWith('a');
});

test.each([
  ['fails', () => setStringAsync.mockRejectedValue(new Error('no'))],
  ['refuses', () => setStringAsync.mockResolvedValue(false)],
])('the copy button says so when the clipboard %s', async (_, answer) => {
  answer();
  showAlert.mockClear();
  render(<CodeBlock code="a" settled />);
  fireEvent.click(screen.getByRole('button', { name: 'Copy code' }));
  await pass(0);
  expect(screen.getByRole('button', { name: 'Copy code' })).toBeTruthy();
  expect(showAlert).toHaveBeenCalledWith('Couldn’t copy the code', 'Try again.');
});
