/*
 * Exercises the sign-in steps against a scripted attempt and checks both the result and the exact
 * calls made. fakeAttempts takes an answer for each method and records the calls in order, so an
 * empty list proves that an input was refused locally. Sessions that exist already come through
 * the mocked getClerkInstance, whose reload and setActive all tests share. Several tests run a
 * step twice on one attempt, because what the first run left behind decides what the second may
 * skip.
 */
import { ClerkRuntimeError } from '@clerk/shared/error';
import { beforeEach, describe, expect, it, vi } from 'vitest';

import type { SignInAttempt } from './attempts';
import { UNREACHABLE } from './error-words';
import { fakeAttempts, serviceError, type Answer } from './fake-attempts';
import {
  resendSecondFactorCode,
  resetPassword,
  sendResetCode,
  signInWithPassword,
  verifySecondFactor,
} from './sign-in';

/**
 * Vitest lifts vi.mock above the imports, so the object its factory returns is created with
 * vi.hoisted to exist by then.
 */
const kit = vi.hoisted(() => ({
  client: { reload: vi.fn() },
  setActive: vi.fn(async () => {}),
}));
vi.mock('@clerk/expo', () => ({ getClerkInstance: () => kit }));

// Clears the recorded calls but not the value given to reload, which lasts into later tests. A
// test that depends on reload must set its own.
beforeEach(() => void vi.clearAllMocks());

/**
 * What proceed returns for a complete attempt. verifySecondFactor ends in activate instead and
 * gives { ok: true } without a challenge.
 */
const done = { ok: true, challenge: null };
/**
 * A null field marks a message for the form as a whole rather than for one input.
 */
const failure = (message: string, field: string | null = null) => ({ ok: false, feedback: { message, field } });
/**
 * Without a safeIdentifier, as for totp, the destination of the challenge becomes null.
 */
const wait = (strategy: string, safeIdentifier?: string) => ({ strategy, safeIdentifier });

describe('signing in with a password', () => {
  it('sends the trimmed address and the password as typed, then makes the session active', async () => {
    const { signIn, calls } = fakeAttempts({ answers: { password: { status: 'complete' } } });
    expect(await signInWithPassword(signIn, ' ada@korvu.app ', ' secret ')).toEqual(done);
    // The spaces around the address are gone, but those in ' secret ' stay, since they may belong
    // to the password. The finalize call follows because the answer set the status to complete.
    expect(calls).toEqual([['password', { identifier: 'ada@korvu.app', password: ' secret ' }], ['finalize']]);
  });

  // With both inputs empty only the address is reported: the password is looked at once the
  // address has passed.
  it.each([
    ['', '', failure('Enter your email.', 'identifier')],
    ['ada@korvu.app', '', failure('Enter your password.', 'password')],
  ])('refuses %j with %j before asking the service', async (email, password, expected) => {
    const { signIn, calls } = fakeAttempts();
    expect(await signInWithPassword(signIn, email, password)).toEqual(expected);
    expect(calls).toEqual([]);
  });

  // The rows cover three kinds of answer: an error that is returned, an exception that is thrown,
  // and a status without an error. 'needs_first_factor' is neither complete nor waiting for a
  // second factor, so proceed falls back to the general message.
  it.each([
    [
      'a wrong password',
      { error: serviceError('form_password_incorrect', 'password') },
      failure('Incorrect password.', 'password'),
    ],
    [
      'an account that only knows Google',
      { error: serviceError('strategy_for_user_invalid') },
      failure('This account has no password. Sign in with Google, or reset your password.', 'password'),
    ],
    ['a lost connection', { throws: new TypeError('Network request failed') }, failure(UNREACHABLE)],
    [
      'a status that the app cannot go on from',
      { status: 'needs_first_factor' },
      failure("Couldn't sign you in. Try again."),
    ],
  ])('tells of %s', async (_, password, expected) => {
    const { signIn, calls } = fakeAttempts({ answers: { password } });
    expect(await signInWithPassword(signIn, 'ada@korvu.app', 'secret')).toEqual(expected);
    // One call means that finalize was not reached, so no session was made active after a failure.
    expect(calls).toHaveLength(1);
  });

  // The preferred factor is listed last wherever there are two, so the result must come from the
  // order of preference and not from the order of the list. An authenticator app needs no message,
  // hence the empty list of sent codes.
  it.each([
    [
      'an authenticator app first',
      [wait('phone_code', '+1 •• 42'), wait('totp')],
      [],
      { factor: 'totp', destination: null },
    ],
    [
      'then a text message',
      [wait('email_code', 'a•@b.c'), wait('phone_code', '+1 •• 42')],
      [['sendPhoneCode']],
      { factor: 'phone_code', destination: '+1 •• 42' },
    ],
    [
      'then an e-mail',
      [wait('email_code', 'a•@b.c')],
      [['sendEmailCode']],
      { factor: 'email_code', destination: 'a•@b.c' },
    ],
  ])('asks for the second factor: %s', async (_, factors, sent, challenge) => {
    const { signIn, calls } = fakeAttempts({ factors, answers: { password: { status: 'needs_second_factor' } } });
    expect(await signInWithPassword(signIn, 'ada@korvu.app', 'secret')).toEqual({ ok: true, challenge });
    // Drops the password call, leaving only what was sent for the second factor.
    expect(calls.slice(1)).toEqual(sent);
  });

  // Also covers 'needs_client_trust', which counts as waiting for a second factor just as
  // 'needs_second_factor' does. Since backup_code is not among the factors that proceed looks for,
  // it ends at the message about an unsupported method.
  it('does not offer backup codes alone', async () => {
    const { signIn } = fakeAttempts({
      factors: [wait('backup_code')],
      answers: { password: { status: 'needs_client_trust' } },
    });
    expect(await signInWithPassword(signIn, 'ada@korvu.app', 'secret')).toEqual(
      failure("This account uses a verification method the app doesn't support. Sign in on the web instead."),
    );
  });
});

describe('the second factor', () => {
  it.each([
    ['totp', ' 123456 ', ['verifyTOTP', { code: '123456' }]],
    ['phone_code', '123456', ['verifyPhoneCode', { code: '123456' }]],
    ['email_code', '123456', ['verifyEmailCode', { code: '123456' }]],
    ['backup_code', ' ab-cd ', ['verifyBackupCode', { code: 'ab-cd' }]],
  ] as const)('verifies a code of %s', async (factor, code, call) => {
    // Only the expected method is scripted to complete the attempt; had another been called, the
    // status would not become complete and finalize would be missing.
    const { signIn, calls } = fakeAttempts({ answers: { [call[0]]: { status: 'complete' } } });
    expect(await verifySecondFactor(signIn, factor, code)).toEqual({ ok: true });
    expect(calls).toEqual([call, ['finalize']]);
  });

  it('has its own words for backup codes', async () => {
    // Both methods return the same service error, so the difference in wording can only come from
    // the factor. The blank code further down is trimmed to nothing and refused before any call.
    const incorrect = { error: serviceError('form_code_incorrect', 'code') };
    const { signIn } = fakeAttempts({ answers: { verifyTOTP: incorrect, verifyBackupCode: incorrect } });
    expect(await verifySecondFactor(signIn, 'totp', '123456')).toEqual(failure('Incorrect code.', 'code'));
    expect(await verifySecondFactor(signIn, 'backup_code', 'ab')).toEqual(failure('Incorrect backup code.', 'code'));
    expect(await verifySecondFactor(signIn, 'backup_code', ' ')).toEqual(failure('Enter a backup code.', 'code'));
  });

  it('goes on where the connection was lost after the code was accepted', async () => {
    // The first run completes the attempt and then loses the connection in finalize. The second
    // finds the status complete and goes straight to finalize, so verifyTOTP appears once in the
    // calls and finalize twice.
    const { signIn, calls } = fakeAttempts({
      answers: { verifyTOTP: { status: 'complete' }, finalize: { throws: new TypeError('Network request failed') } },
    });
    expect(await verifySecondFactor(signIn, 'totp', '123456')).toEqual(failure(UNREACHABLE));
    await verifySecondFactor(signIn, 'totp', '123456');
    expect(calls.map(([name]) => name)).toEqual(['verifyTOTP', 'finalize', 'finalize']);
  });

  it('does not take an unfinished attempt for a success', async () => {
    // With no answer scripted the verification returns no error, yet the status is not complete. A
    // missing error alone must therefore not lead to finalize.
    const { signIn, calls } = fakeAttempts();
    expect(await verifySecondFactor(signIn, 'totp', '123456')).toEqual(failure("Couldn't verify the code. Try again."));
    expect(calls).toHaveLength(1);
  });

  it('sends another code the way the first one went', async () => {
    const { signIn, calls } = fakeAttempts();
    await resendSecondFactorCode(signIn, 'phone_code');
    await resendSecondFactorCode(signIn, 'email_code');
    expect(calls).toEqual([['sendPhoneCode'], ['sendEmailCode']]);
  });
});

describe('a session that is there already', () => {
  const exists = { error: serviceError('session_exists') };
  const sessionOf = (emailAddress: string) => ({ user: { emailAddresses: [{ emailAddress }] } });

  it.each([
    ['signing in', (attempt: SignInAttempt) => signInWithPassword(attempt, 'ada@korvu.app', 'secret')],
    ['a second factor', (attempt: SignInAttempt) => verifySecondFactor(attempt, 'totp', '123456')],
    ['a forgotten password', (attempt: SignInAttempt) => sendResetCode(attempt, 'ada@korvu.app')],
  ])('becomes the active one at %s', async (_, step) => {
    // The capital letter differs from the typed address and another person's session comes first,
    // so the match must ignore case and must not simply take the first session.
    const session = sessionOf('Ada@korvu.app');
    kit.client.reload.mockResolvedValue({ signedInSessions: [sessionOf('ben@korvu.app'), session] });
    const { signIn } = fakeAttempts({ answers: { password: exists, verifyTOTP: exists, create: exists } });
    // Undefined is a third outcome beside success and failure: the existing session was made
    // active, and there is neither a challenge nor a message to show.
    expect(await step(signIn)).toBeUndefined();
    expect(kit.setActive).toHaveBeenCalledExactlyOnceWith({ session });
  });

  it.each([
    ['second factor', 'verifyTOTP', (attempt: SignInAttempt) => verifySecondFactor(attempt, 'totp', '123456')],
    ['new password', 'submitPassword', (attempt: SignInAttempt) => resetPassword(attempt, '123456', 'long enough')],
  ])('becomes the active one when the answer to a %s was lost', async (_, call, step) => {
    const session = sessionOf('ada@korvu.app');
    kit.client.reload.mockResolvedValue({ signedInSessions: [session] });
    // The fake reads this object at each call, so replacing the entry below changes the answer for
    // the second run.
    const answers: Record<string, Answer> = { [call]: { error: new TypeError('Network request failed') } };
    const { signIn } = fakeAttempts({ answers });
    expect(await step(signIn)).toEqual(failure(UNREACHABLE));
    // The first run reports only the lost connection. The refusal in the second suggests that the
    // earlier request got through, and now the matching session is activated; the single setActive
    // call shows that the first run left it alone.
    answers[call] = { error: serviceError('verification_missing') };
    expect(await step(signIn)).toBeUndefined();
    expect(kit.setActive).toHaveBeenCalledExactlyOnceWith({ session });
  });

  it('is left alone when it is somebody else’s', async () => {
    kit.client.reload.mockResolvedValue({ signedInSessions: [sessionOf('ben@korvu.app')] });
    const { signIn } = fakeAttempts({ answers: { password: exists } });
    expect(await signInWithPassword(signIn, 'ada@korvu.app', 'secret')).toEqual(
      failure('An account is signed in on this device already. Open Korvu anew to use it, or to sign out of it.'),
    );
    expect(kit.setActive).not.toHaveBeenCalled();
  });

  it('is asked for again after a lost connection', async () => {
    // Looking up the sessions can fail too. That must read as a lost connection, not as a claim
    // that somebody else is signed in.
    kit.client.reload.mockRejectedValue(new TypeError('Network request failed'));
    const { signIn } = fakeAttempts({ answers: { password: exists } });
    expect(await signInWithPassword(signIn, 'ada@korvu.app', 'secret')).toEqual(failure(UNREACHABLE));
  });
});

describe('resetting a password', () => {
  it('begins a fresh attempt for the account and has a code sent', async () => {
    const { signIn, calls } = fakeAttempts();
    expect(await sendResetCode(signIn, ' ada@korvu.app ')).toEqual({ ok: true });
    expect(calls).toEqual([['create', { identifier: 'ada@korvu.app' }], ['sendCode']]);
  });

  it('says under the address when the account takes no code by e-mail', async () => {
    // This error is raised by the Clerk library itself rather than built as a service error, and
    // it must still be found by its code and placed under the address.
    const error = new ClerkRuntimeError('Reset factor not found', { code: 'factor_not_found' });
    const { signIn } = fakeAttempts({ answers: { sendCode: { error } } });
    expect(await sendResetCode(signIn, 'ada@korvu.app')).toEqual(
      failure("This account can't reset a password by email. Try signing in with Google.", 'identifier'),
    );
  });

  it('does not verify the code again after the new password was refused', async () => {
    const answers: Record<string, Answer> = {
      verifyCode: { status: 'needs_new_password' },
      submitPassword: { error: serviceError('form_password_not_strong_enough', 'password') },
    };
    const { signIn, calls } = fakeAttempts({ answers });
    expect(await resetPassword(signIn, '123456', 'password')).toEqual(
      failure('Choose a stronger password.', 'password'),
    );

    answers.submitPassword = { status: 'complete' };
    // The empty code gets through because the status is now 'needs_new_password', which skips both
    // the local check and verifyCode. The list below therefore holds one verifyCode and two
    // submitPassword calls.
    expect(await resetPassword(signIn, '', 'a much longer one')).toEqual(done);
    expect(calls).toEqual([
      ['verifyCode', { code: '123456' }],
      ['submitPassword', { password: 'password' }],
      ['submitPassword', { password: 'a much longer one' }],
      ['finalize'],
    ]);
  });

  it('goes on to the password when the answer to the code was lost', async () => {
    const answers: Record<string, Answer> = { verifyCode: { error: new TypeError('Network request failed') } };
    const { signIn, calls } = fakeAttempts({ answers });
    expect(await resetPassword(signIn, '123456', 'long enough')).toEqual(failure(UNREACHABLE));
    // A lost answer stops the step at once; the password is not sent while the fate of the code is
    // unknown.
    expect(calls).toHaveLength(1);
    // The code is now refused without a field to blame, so the password is tried anyway. Its own
    // refusal names a field and wins over that of the code, which is why the stronger password is
    // asked for.
    Object.assign(answers, {
      verifyCode: { error: serviceError('verification_missing') },
      submitPassword: { error: serviceError('form_password_not_strong_enough', 'password') },
    });
    expect(await resetPassword(signIn, '123456', 'password')).toEqual(failure('Choose a stronger password.', 'password'));
    answers.submitPassword = { status: 'complete' };
    expect(await resetPassword(signIn, '123456', 'long enough')).toEqual(done);
  });

  it('leads to the second factor again for a person who came back from there', async () => {
    const { signIn, calls } = fakeAttempts({ status: 'needs_second_factor', factors: [wait('totp')] });
    const challenge = { factor: 'totp', destination: null };
    expect(await resetPassword(signIn, '123456', 'long enough')).toEqual({ ok: true, challenge });
    // Nothing is sent, although both inputs are valid: the status alone leads to the challenge,
    // and totp needs no code delivered.
    expect(calls).toEqual([]);
  });

  it('checks both inputs before it sends anything', async () => {
    const { signIn, calls } = fakeAttempts();
    expect(await resetPassword(signIn, '12345', 'long enough')).toEqual(failure('Enter the 6-digit code.', 'code'));
    // Compares only the field, which leaves the wording for a short password open.
    expect(await resetPassword(signIn, '123456', 'short')).toMatchObject({ feedback: { field: 'password' } });
    expect(calls).toEqual([]);
  });
});
