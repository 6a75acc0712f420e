import { act, fireEvent, render, screen } from '@testing-library/react';
import { beforeEach, expect, it, vi } from 'vitest';

import { clearCodeTarget, pickCodeTarget } from '@/code/code-target';

import { Composer } from './composer';

const { sendMeanwhile } = vi.hoisted(() => ({ sendMeanwhile: vi.fn() }));
vi.mock('expo-router', () => ({ useRouter: () => ({ push() {} }) }));
vi.mock('@/billing/use-billing', () => ({ useReadyBilling: () => null }));
vi.mock('@/thread-data/use-while-replying', () => ({
  useWhileReplying: () => ({ waiting: [], send: sendMeanwhile, remove: async () => null }),
}));

beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  sendMeanwhile.mockReset();
  clearCodeTarget();
});

/** A composer whose sends are answered by hand. */
function open({ running = false } = {}) {
  let answer: (isTaken: Promise<boolean>) => void;
  const onSend = vi.fn(() => new Promise<boolean>((resolve) => void (answer = resolve)));
  render(<Composer threadId="t" onSend={onSend} running={running} onStop={() => {}} />);
  return { onSend, settle: (isTaken: Promise<boolean>) => act(async () => answer(isTaken)) };
}

const field = () => screen.getByLabelText<HTMLTextAreaElement>('Message');
const type = (value: string) => fireEvent.change(field(), { target: { value } });
const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }));

it('sends once for two quick presses, and is free for the next message at once', async () => {
  const { onSend, settle } = open();
  type('  Hello ');
  press('Send');
  press('Send');
  expect(onSend).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ text: 'Hello' }));
  expect(field().value).toBe('');
  type('next');
  press('Send');
  expect(onSend).toHaveBeenCalledTimes(1);
  await settle(Promise.resolve(true));
  expect(field().value).toBe('next');
});

it.each([
  ['', 'a '],
  ['  ', 'a '],
  ['b', 'a \nb'],
])('gives back what was not sent, above %j typed since', async (since, expected) => {
  const { settle } = open();
  type('a ');
  press('Send');
  type(since);
  await settle(Promise.reject(new Error('gone')));
  expect(field().value).toBe(expected);
  expect(field().selectionStart).toBe(expected.length);
});

it('chooses the code session again, unless the person has chosen since', async () => {
  const { settle } = open();
  act(() => pickCodeTarget('t', '1', 'Fix tests'));
  type('go');
  press('Send');
  expect(field().placeholder).toBe('Ask Korvu');
  await settle(Promise.resolve(false));
  expect(field().placeholder).toBe('Message Fix tests');

  press('Send');
  act(() => pickCodeTarget('t', '1', 'Fix tests'));
  await settle(Promise.resolve(false));
  expect(field().placeholder).toBe('Message Fix tests');
});

it('hands a message over to the reply under way, and shows why that failed', async () => {
  open({ running: true });
  type('shorter');
  sendMeanwhile.mockResolvedValue('This chat hasn’t started yet.');
  await act(async () => press('Steer'));
  expect(sendMeanwhile).toHaveBeenCalledExactlyOnceWith('steer', expect.objectContaining({ text: 'shorter' }));
  expect(field().value).toBe('shorter');
  screen.getByText('This chat hasn’t started yet.');
});
