/*
 * Checks the states of resending a code under fake timers. The tests call `start` before `resend`,
 * because an answer is dropped unless the screen counts as shown.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { createResend } from './resend';
import { fail, type StepResult } from './step';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

const unexpected = () => expect.unreachable();
const sent = async (): Promise<StepResult> => ({ ok: true });

it('pauses for four seconds after a code was sent', async () => {
  const { state, resend, start } = createResend();
  start();
  const sending = resend(sent, unexpected);
  expect(state.get()).toBe('sending');
  await sending;
  expect(state.get()).toBe('sent');

  const again = vi.fn(sent);
  // After 3999 ms the state is still 'sent', so `resend` returns without calling `again`; one more
  // millisecond ends the pause.
  vi.advanceTimersByTime(3999);
  await resend(again, unexpected);
  expect(again).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1);
  expect(state.get()).toBe('idle');
});

it('can be asked again at once after a failure', async () => {
  const { state, resend, start } = createResend();
  start();
  // The expectation inside the callback pins the order: the state is idle again before the failure
  // is reported.
  const onFailure = vi.fn(() => expect(state.get()).toBe('idle'));
  await resend(async () => fail('No.'), onFailure);
  expect(onFailure).toHaveBeenCalledWith(fail('No.'));
});

it('ignores an answer that comes after its screen has gone, and leaves no timer', async () => {
  const { state, resend, start } = createResend();
  const stop = start();
  const late = resend(async () => fail('No.'), unexpected);
  stop();
  await late;

  const stopAgain = start();
  await resend(sent, unexpected);
  // The success has just set the pause timer; stopping must clear it and return to idle.
  stopAgain();
  expect(vi.getTimerCount()).toBe(0);
  expect(state.get()).toBe('idle');
});
