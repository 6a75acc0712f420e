/*
 * Checks which calls signing up and verifying an email make to the service, in which order, and
 * what the person is told when one fails. Each test gives `fakeAttempts` the answers of the
 * service, runs a step on its `signUp`, and reads the result or the noted `calls`.
 */
import { expect, it, vi } from 'vitest';

import { fakeAttempts, serviceError } from './fake-attempts';
import { signUpWithPassword, verifyEmailCode } from './sign-up';

// Vitest moves this above the imports, so loading `./sign-up` never loads the real kit.
vi.mock('@clerk/expo', () => ({ getClerkInstance: vi.fn() }));

const account = { emailAddress: 'ada@korvu.app', password: 'long enough' };

it.each([
  ['has the address of a new account verified', 'missing_requirements', true, 'sendEmailCode'],
  ['goes straight on when the account is complete', 'complete', false, 'finalize'],
])('%s', async (_, status, verifyEmail, next) => {
  const { signUp, calls } = fakeAttempts({ answers: { create: { status } } });
  expect(await signUpWithPassword(signUp, ' ada@korvu.app ', 'long enough')).toEqual({ ok: true, verifyEmail });
  // The noted address is the trimmed one, though the call above passed spaces around it.
  expect(calls).toEqual([['create', account], [next]]);
});

it('tells apart what went wrong', async () => {
  const taken = fakeAttempts({
    answers: { create: { error: serviceError('form_identifier_exists', 'email_address') } },
  });
  expect(await signUpWithPassword(taken.signUp, 'ada@korvu.app', 'long enough')).toMatchObject({
    feedback: { message: 'An account with this email already exists.', field: 'identifier' },
  });
  const unsent = fakeAttempts({ answers: { sendEmailCode: { error: serviceError('brand_new_code') } } });
  // No words exist for this code, so the fallback shows. It is that of sending, not of creating,
  // because the account was already created when the code failed.
  expect(await signUpWithPassword(unsent.signUp, 'ada@korvu.app', 'long enough')).toMatchObject({
    feedback: { message: "Couldn't send the code. Try again.", field: null },
  });
});

it('verifies the address, and says so when the account still lacks something', async () => {
  const whole = fakeAttempts({ answers: { verifyEmailCode: { status: 'complete' } } });
  expect(await verifyEmailCode(whole.signUp, ' 123456 ')).toEqual({ ok: true });
  expect(whole.calls).toEqual([['verifyEmailCode', { code: '123456' }], ['finalize']]);

  // Without an answer set, the status isn't 'complete' after the code is accepted, which leads to
  // the last failure in `verifyEmailCode`.
  const lacking = fakeAttempts();
  expect(await verifyEmailCode(lacking.signUp, '123456')).toMatchObject({
    ok: false,
    feedback: { message: expect.stringMatching(/^Your email is verified, but/) },
  });
});
