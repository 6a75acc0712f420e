import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { forgetUser } from '@/foundation/forget-user';

import { createSignInWait } from './sign-in-wait';

beforeEach(() => void vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] }));
afterEach(() => void vi.useRealTimers());

const outcomeOf = async (wait: Promise<void>) =>
  wait.then(
    () => 'signed in',
    (error: Error) => error.message,
  );

it('waits for a sign-in: for ever only while nobody can be asked', async () => {
  const signIn = createSignInWait();
  const early = outcomeOf(signIn.wait());
  vi.advanceTimersByTime(7999);
  signIn.note(true);
  expect(await early).toBe('signed in');
  expect(await outcomeOf(signIn.wait())).toBe('signed in');

  signIn.note(false);
  const late = outcomeOf(signIn.wait());
  vi.advanceTimersByTime(8000);
  expect(await late).toBe('Not authenticated');

  signIn.note(false, true);
  const unreached = outcomeOf(signIn.wait());
  vi.advanceTimersByTime(80_000);
  signIn.note(true);
  expect(await unreached).toBe('signed in');
  expect(vi.getTimerCount()).toBe(0);
});

it('says nothing once its person has left', async () => {
  const outcome = vi.fn();
  void outcomeOf(createSignInWait().wait()).then(outcome);
  forgetUser();
  await vi.advanceTimersByTimeAsync(8000);
  expect(outcome).not.toHaveBeenCalled();
});
