/*
 * Drives the sign-in routes through the client kit against a service started for the whole file.
 * The tests share that service and its accounts, so those that change or lock an account make
 * their own with someone, and opening a kit anew stands for another device. Time is moved by
 * faking Date, which works on the service too because it runs in the same process; afterEach
 * brings back the real clock.
 */
import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest';

import { startService, type Service } from '../server';
import { createAccount, type SecondFactor } from './accounts';
import { revokeSessions } from './sessions';
import { CODE, openKit, PASSWORD, refusal, refusalOf, someone, type Kit } from './testing';
import { createTicket } from './tickets';

let service: Service;
// Port 0 lets the system pick a free port; service.url tells the tests which.
beforeAll(async () => void (service = await startService({ port: 0 })));
afterAll(() => service.close());
afterEach(() => void vi.useRealTimers());

const MINUTE = 60_000;
/**
 * Fakes Date alone, so real timers and network waits go on as usual.
 */
const pass = (ms: number) => vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + ms });

test.each([
  ['demo@example.com', 'wrong', 'form_password_incorrect password'],
  ['nobody@example.com', PASSWORD, 'form_identifier_not_found identifier'],
  ['demo@', PASSWORD, 'form_param_format_invalid identifier'],
  ['leaked@example.com', 'password1', 'form_password_compromised password'],
  ['google-only@example.com', PASSWORD, 'strategy_for_user_invalid password'],
])('%s with the password %s is refused: %s', async (identifier, password, expected) => {
  // The leaked row needs an account that really has this password, since the password is checked
  // before the leak.
  if (password === 'password1') createAccount({ email: identifier, password });
  // With no password set, the account refuses password sign-in altogether.
  if (identifier.startsWith('google')) createAccount({ email: identifier });
  const { signIn } = await openKit(service.url);
  expect(refusal((await signIn().password({ identifier, password })).error)).toBe(expected);
});

test('a password signs in, for good and on this phone alone, until the person signs out', async () => {
  // Handed to openKit again below, this object carries the session over as the storage of one
  // phone would.
  const phone = {};
  const { clerk, signIn } = await openKit(service.url, phone);
  // The spaces and the capital show that the identifier is tidied before the account is looked up.
  await signIn().password({ identifier: ' Demo@example.com ', password: PASSWORD });
  expect(signIn().status).toBe('complete');
  // The service has started a session by now, but the kit takes it up only in finalize.
  expect(clerk.session).toBeNull();
  await signIn().finalize();
  expect(clerk.user?.primaryEmailAddress?.emailAddress).toBe('demo@example.com');
  expect(signIn().id).toBeUndefined();
  expect(refusal((await signIn().password({ identifier: 'demo@example.com', password: PASSWORD })).error)).toBe('session_exists');

  const later = await openKit(service.url, phone);
  expect(later.clerk.session?.id).toBe(clerk.session?.id);
  expect((await openKit(service.url)).clerk.session).toBeNull();

  await later.clerk.signOut();
  expect((await openKit(service.url, phone)).clerk.session).toBeNull();
});

// Columns are the factor, the strategies offered in order, and the masked destination of the code,
// which an authenticator lacks.
test.each<[SecondFactor, string[], string | undefined]>([
  ['totp', ['totp', 'backup_code'], undefined],
  ['phone_code', ['phone_code', 'backup_code'], '+1********42'],
  ['email_code', ['email_code'], 's***@example.com'],
])('the second factor %s is asked for', async (factor, strategies, destination) => {
  const { email } = someone(factor);
  const { clerk, signIn } = await openKit(service.url);
  const { mfa } = signIn();
  await signIn().password({ identifier: email, password: PASSWORD });
  expect(signIn().status).toBe('needs_second_factor');
  expect(signIn().supportedSecondFactors.map(({ strategy }) => strategy)).toEqual(strategies);
  const chosen = signIn().supportedSecondFactors[0];
  expect(chosen && 'safeIdentifier' in chosen ? chosen.safeIdentifier : undefined).toBe(destination);

  const verify = { totp: mfa.verifyTOTP, phone_code: mfa.verifyPhoneCode, email_code: mfa.verifyEmailCode }[factor];
  if (factor !== 'totp') {
    // An authenticator needs no sending; the other two refuse even the right code until one has
    // been sent.
    expect(refusal((await verify({ code: CODE })).error)).toBe('verification_missing code');
    expect((await (factor === 'phone_code' ? mfa.sendPhoneCode() : mfa.sendEmailCode())).error).toBeNull();
  }
  // A wrong code leaves the sign-in open, so the right one still passes next.
  expect(refusal((await verify({ code: '000000' })).error)).toBe('form_code_incorrect code');
  expect((await verify({ code: CODE })).error).toBeNull();
  await signIn().finalize();
  expect(clerk.user?.primaryEmailAddress?.emailAddress).toBe(email);
});

test('a backup code stands in for an authenticator or a phone, not for e-mail', async () => {
  const tryBackup = async (factor: SecondFactor, code: string) => {
    const { signIn } = await openKit(service.url);
    await signIn().password({ identifier: someone(factor).email, password: PASSWORD });
    // Gives the refusal if there is one, otherwise the status reached.
    return refusal((await signIn().mfa.verifyBackupCode({ code })).error) ?? signIn().status;
  };
  expect(await tryBackup('totp', 'backup-0001')).toBe('complete');
  expect(await tryBackup('phone_code', 'backup-0001')).toBe('complete');
  // The code that passes for the authenticator itself is not taken as a backup code.
  expect(await tryBackup('totp', CODE)).toBe('form_code_incorrect code');
  expect(await tryBackup('email_code', 'backup-0001')).toBe('strategy_for_user_invalid code');
});

test('a sent code runs out, and after five wrong ones a new one must be sent', async () => {
  const { signIn } = await openKit(service.url);
  await signIn().password({ identifier: someone('phone_code').email, password: PASSWORD });
  const { mfa } = signIn();
  const enter = async (code: string) => refusal((await mfa.verifyPhoneCode({ code })).error);
  await mfa.sendPhoneCode();
  for (let i = 0; i < 5; i++) expect(await enter('000000')).toBe('form_code_incorrect code');
  // Even the right code is refused once five wrong ones have used up the check.
  expect(await enter(CODE)).toBe('verification_failed code');
  await mfa.sendPhoneCode();
  pass(11 * MINUTE);
  expect(await enter(CODE)).toBe('verification_expired code');
  // Sent on the moved clock, so this code is fresh although eleven minutes have passed.
  await mfa.sendPhoneCode();
  expect(await enter(CODE)).toBeUndefined();
});

test('a forgotten password is set anew by e-mail, which signs in here and out elsewhere', async () => {
  const { email, account } = someone();
  // Signed in before the reset, to show below that the reset ends this session.
  const elsewhere = await (await openKit(service.url)).signedIn(email);
  const { clerk, signIn } = await openKit(service.url);
  expect(refusal((await signIn().create({ identifier: 'nobody@example.com' })).error)).toBe('form_identifier_not_found identifier');
  // With an identifier and no password, create stops at needs_first_factor, where a reset code can
  // be asked for.
  await signIn().create({ identifier: email });
  const reset = signIn().resetPasswordEmailCode;
  expect((await reset.sendCode()).error).toBeNull();
  expect(refusal((await reset.verifyCode({ code: '123456' })).error)).toBe('form_code_incorrect code');
  await reset.verifyCode({ code: CODE });
  expect(signIn().status).toBe('needs_new_password');
  expect(refusal((await reset.submitPassword({ password: 'aaaaaaaa' })).error)).toBe('form_password_not_strong_enough password');
  await reset.submitPassword({ password: 'a new password' });
  await signIn().finalize();
  expect(clerk.user?.id).toBe(account.id);

  // Skipping the cache forces a call to the service, where the session no longer exists.
  expect(await elsewhere.clerk.session?.getToken({ skipCache: true }).catch(() => 'refused')).toBe('refused');
  expect(elsewhere.clerk.user).toBeNull();
  expect(refusal((await elsewhere.signIn().password({ identifier: email, password: PASSWORD })).error)).toBe('form_password_incorrect password');
});

// Three ends of a session: removed in the service, outlived, since 8 days exceed the lifetime of
// 7, and ended by the kit itself.
test.each([
  ['revoked', (userId: string) => revokeSessions(userId)],
  ['expired', () => pass(8 * 24 * 60 * MINUTE)],
  ['ended', (_userId: string, { session }: Kit['clerk']) => session?.end()],
])('a session that was %s signs the app out at its next call', async (_how, end) => {
  const { email, account } = someone();
  const { clerk } = await (await openKit(service.url)).signedIn(email);
  await end(account.id, clerk);
  // The call may fail, which is expected; what counts is that the kit drops the session after it.
  await clerk.session?.getToken({ skipCache: true }).catch(() => {});
  expect(clerk.session).toBeNull();
});

test('ten wrong passwords within a minute lock the account’s sign-in for a while', async () => {
  const { email } = someone();
  const { signIn } = await openKit(service.url);
  const enter = async (password: string) => (await signIn().password({ identifier: email, password })).error;
  for (let i = 0; i < 10; i++) await enter('wrong');
  // The eleventh try has the right password and is refused all the same, with 60 seconds to wait.
  expect(await enter(PASSWORD)).toMatchObject({ status: 429, retryAfter: 60, errors: [{ code: 'too_many_requests' }] });
  pass(MINUTE);
  expect(await enter(PASSWORD)).toBeNull();
});

test('a ticket signs in once, and leaves the second factor to the person', async () => {
  const { clerk } = await openKit(service.url);
  const redeem = (ticket: string) => clerk.client!.signIn.create({ strategy: 'ticket', ticket });
  const ticket = createTicket(someone().account.id);
  expect(await redeem(ticket)).toMatchObject({ status: 'complete', createdSessionId: expect.stringMatching(/^sess_/) });
  await clerk.signOut();
  expect(await refusalOf(redeem(ticket))).toBe('sign_in_token_already_used_code ticket');
  // The second argument of -1 makes a ticket that has already run out.
  expect(await refusalOf(redeem(createTicket(someone().account.id, -1)))).toBe('ticket_expired_code ticket');
  expect(await refusalOf(redeem(`${ticket}x`))).toBe('ticket_invalid_code ticket');
  // No session is created yet, because passFirst stops at the second factor.
  expect(await redeem(createTicket(someone('totp').account.id))).toMatchObject({ status: 'needs_second_factor', createdSessionId: null });
});
