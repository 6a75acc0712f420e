import { expect, it } from 'vitest';

import { serviceError } from '@/auth/fake-attempts';

import { answerCheck, beginCheck, type CheckedSession, type CheckMethod } from './identity-check';

const PASSWORD = { strategy: 'password' };
const MAIL = { strategy: 'email_code', emailAddressId: 'mail', safeIdentifier: 'a**@example.com' };
const PHONE = { strategy: 'phone_code', phoneNumberId: 'phone', safeIdentifier: '+1*******42' };
const APP = { strategy: 'totp' };

const first = (...supportedFirstFactors: object[]) => ({ status: 'needs_first_factor', supportedFirstFactors });
const second = (...supportedSecondFactors: object[]) => ({ status: 'needs_second_factor', supportedSecondFactors });

/** A session whose service answers each call with the next record, or fails. */
function sessionThat(...answers: unknown[]) {
  const calls: string[] = [];
  const answer = (name: string) => async () => {
    calls.push(name);
    const next = answers.shift();
    if (next instanceof Error) throw next;
    return next;
  };
  const session = {
    startVerification: answer('start'),
    prepareFirstFactorVerification: answer('send first'),
    attemptFirstFactorVerification: answer('try first'),
    prepareSecondFactorVerification: answer('send second'),
    attemptSecondFactorVerification: answer('try second'),
  };
  return { calls, session: session as unknown as CheckedSession };
}

it.each([
  ['the password before a code', first(MAIL, PASSWORD), { kind: 'password' }, ['start']],
  ['a code by mail', first(MAIL, PHONE), { step: 'first', strategy: 'email_code', destination: 'a**@example.com' }, ['start', 'send first']],
  ['an app before the phone', second(PHONE, APP), { step: 'second', strategy: 'totp', destination: null }, ['start']],
  ['a code by phone', second(MAIL, PHONE), { step: 'second', strategy: 'phone_code', factorId: 'phone' }, ['start', 'send second']],
])('asks for %s', async (_, record, method, called) => {
  const { session, calls } = sessionThat(record);
  expect(await beginCheck(session, 'second_factor')).toMatchObject({ ok: true, done: false, method });
  expect(calls).toEqual(called);
});

it('says so when the app has no way to check', async () => {
  const { session } = sessionThat(second(MAIL));
  expect(await beginCheck(session, 'second_factor')).toMatchObject({
    ok: false,
    feedback: { message: expect.stringContaining("can't be confirmed in the app") },
  });
});

const password: CheckMethod = { kind: 'password' };

it('goes on to the second factor although its code could not be sent', async () => {
  const { session } = sessionThat(second(PHONE), serviceError('too_many_requests'));
  expect(await answerCheck(session, password, 'secret')).toEqual({
    ok: true,
    done: false,
    method: { kind: 'code', step: 'second', strategy: 'phone_code', destination: '+1*******42', factorId: 'phone', orBackup: false },
    problem: { message: 'Too many attempts. Try again in a few minutes.', field: null },
  });
});

it('takes a backup code where the service does, and says which code was wrong', async () => {
  const { session, calls } = sessionThat(second(APP, { strategy: 'backup_code' }), serviceError('form_code_incorrect', 'code'), {
    status: 'complete',
  });
  const begun = await beginCheck(session, 'second_factor');
  const instead = begun.ok && !begun.done && begun.method.kind === 'code' ? begun.method : undefined;
  expect(instead).toMatchObject({ strategy: 'totp', orBackup: true });
  const backup: CheckMethod = { kind: 'backup', instead: instead! };
  expect(await answerCheck(session, backup, ' ')).toMatchObject({ feedback: { message: 'Enter a backup code.' } });
  expect(calls).toEqual(['start']);
  expect(await answerCheck(session, backup, 'no')).toMatchObject({ feedback: { field: 'code', message: 'Incorrect backup code.' } });
  expect(await answerCheck(session, backup, 'yes')).toEqual({ ok: true, done: true });
});

it('sends nothing that can not be right, and tells which answer was wrong', async () => {
  const { session, calls } = sessionThat(serviceError('form_code_incorrect', 'code'));
  const code: CheckMethod = { kind: 'code', step: 'second', strategy: 'totp', destination: null };
  expect(await answerCheck(session, password, '')).toMatchObject({ feedback: { field: 'password' } });
  expect(await answerCheck(session, code, '12345')).toMatchObject({ feedback: { field: 'code' } });
  expect(calls).toEqual([]);
  expect(await answerCheck(session, code, ' 123456 ')).toMatchObject({ ok: false, feedback: { field: 'code' } });
  expect(calls).toEqual(['try second']);
});
