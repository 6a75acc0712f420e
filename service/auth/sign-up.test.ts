/*
 * Tests sign-up and Google sign-in over HTTP, with the real kit talking to one service that this
 * process starts. Each test opens a kit of its own, so tokens do not pass between tests, but
 * accounts stay in the service from one test to the next. The tests that make accounts therefore
 * use addresses that no other test here uses. `createAccount` and `someone` put accounts straight
 * into the running service, past the kit.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';

import { startService, type Service } from '../server';
import { createAccount } from './accounts';
import { CODE, openKit, PASSWORD, refusal, someone } from './testing';

let service: Service;
// Port 0 lets the system pick a free port, so the address comes from `service.url`. The `void`
// drops the assigned value, because vitest treats a function returned from this hook as a
// teardown.
beforeAll(async () => void (service = await startService({ port: 0 })));
afterAll(() => service.close());

// The capital D in the first row shows that letter case does not make an address new. Ten times
// "a" is long enough but too simple, and 15 times "long " makes 75 bytes.
test.each([
  ['Demo@example.com', PASSWORD, 'form_identifier_exists email_address'],
  ['new', PASSWORD, 'form_param_format_invalid email_address'],
  ['new@example.com', 'short', 'form_password_length_too_short password'],
  ['new@example.com', 'aaaaaaaaaa', 'form_password_not_strong_enough password'],
  ['new@example.com', 'Password1', 'form_password_pwned password'],
  ['new@example.com', 'long '.repeat(15), 'form_password_size_in_bytes_exceeded password'],
])('no new account for %s with the password %s: %s', async (emailAddress, password, expected) => {
  const { signUp } = await openKit(service.url);
  expect(refusal((await signUp().create({ emailAddress, password })).error)).toBe(expected);
});

test('a new account exists once its e-mail address is proven', async () => {
  const account = { emailAddress: 'ada@example.com', password: PASSWORD };
  const { clerk, signIn, signUp } = await openKit(service.url);
  await signUp().create(account);
  expect(signUp()).toMatchObject({ status: 'missing_requirements', unverifiedFields: ['email_address'], emailAddress: 'ada@example.com' });
  // Until the address is proven there is no account, so sign-in fails on the identifier and not on
  // the password.
  expect(refusal((await signIn().password({ identifier: 'ada@example.com', password: PASSWORD })).error)).toBe('form_identifier_not_found identifier');

  const { verifications } = signUp();
  await verifications.sendEmailCode();
  // A wrong code leaves the attempt open: the right one straight after it still completes the
  // sign-up.
  expect(refusal((await verifications.verifyEmailCode({ code: '000000' })).error)).toBe('form_code_incorrect code');
  await verifications.verifyEmailCode({ code: CODE });
  expect(signUp().status).toBe('complete');
  await signUp().finalize();
  expect(clerk.user).toMatchObject({ passwordEnabled: true, hasVerifiedEmailAddress: true });
  expect(signUp().id).toBeUndefined();

  await clerk.signOut();
  expect((await signIn().password({ identifier: 'ada@example.com', password: PASSWORD })).error).toBeNull();
});

test('an address that someone else proves first is theirs', async () => {
  const { signUp } = await openKit(service.url);
  await signUp().create({ emailAddress: 'contested@example.com', password: PASSWORD });
  // The account appears while the attempt is open, so the conflict can only show when the code is
  // checked.
  createAccount({ email: 'contested@example.com', password: PASSWORD });
  await signUp().verifications.sendEmailCode();
  expect(refusal((await signUp().verifications.verifyEmailCode({ code: CODE })).error)).toBe('form_identifier_exists email_address');
});

/** Goes the way of the app's browser sign-in: to the provider's page, over its form, and back. */
async function askGoogle(kit: Awaited<ReturnType<typeof openKit>>, form: Record<string, string>) {
  const { signIn } = kit;
  await signIn().create({ strategy: 'oauth_google', redirectUrl: 'korvu://sso-callback' });
  const page = String(signIn().firstFactorVerification.externalVerificationRedirectURL);
  expect(await (await fetch(page)).text()).toContain('Sign in with Google');
  // The redirect leads to the app's own scheme, which fetch cannot open. With `manual` the test
  // can read the 303 and its location instead.
  const back = await fetch(page, { method: 'POST', body: new URLSearchParams(form), redirect: 'manual' });
  expect([back.status, back.headers.get('location')]).toEqual([303, 'korvu://sso-callback']);
  expect((await fetch(page)).status).not.toBe(200);
  // The answer reached the service without the kit, whose copy of the sign-in is out of date until
  // it is reloaded.
  await kit.clerk.client!.signIn.reload();
  return signIn();
}

test('Google signs in whoever has the address, and asks for their second factor', async () => {
  const { email, account } = someone();
  const kit = await openKit(service.url);
  expect((await askGoogle(kit, { email })).status).toBe('complete');
  await kit.signIn().finalize();
  expect(kit.user()).toMatchObject({ id: account.id, externalAccounts: [{ provider: 'google', emailAddress: email }] });
  expect((await askGoogle(await openKit(service.url), { email: someone('totp').email })).status).toBe('needs_second_factor');
});

test('Google brings a new person to an account of their own, without a password', async () => {
  const kit = await openKit(service.url);
  expect((await askGoogle(kit, { email: 'grace@example.com' })).isTransferable).toBe(true);
  // `transfer` carries over what Google proved in the sign-in, so neither address nor password is
  // given.
  expect((await kit.signUp().create({ transfer: true })).error).toBeNull();
  await kit.signUp().finalize();
  expect(kit.user()).toMatchObject({ passwordEnabled: false, hasVerifiedEmailAddress: true, verifiedExternalAccounts: [{ provider: 'google' }] });
});

test('whoever says no to Google stays signed out', async () => {
  // The form names a known address as well, which shows that the refusal outweighs it.
  const attempt = await askGoogle(await openKit(service.url), { refused: '1', email: 'demo@example.com' });
  expect([attempt.status, attempt.createdSessionId, attempt.isTransferable]).toEqual(['needs_identifier', null, false]);
});
