/*
 * Drives the sign-in kit against a running service to check what people can change about their own
 * account. One service is started for the whole file and closed at the end, so accounts made by
 * one test are still there in the next. Each test therefore signs in a person from `someone`
 * through a kit of its own. Refusals are compared as text, the code followed by the field if there
 * is one, and `refusalOf` gives undefined when the call went through. Where the service's state
 * matters, the user is reloaded before it is read.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';

import { startService, type Service } from '../server';
import { refuseNext } from './planned-refusals';
import { forgetProofs } from './sessions';
import { CODE, openKit, PASSWORD, refusalOf, someone } from './testing';

let service: Service;
// Port 0 lets the system choose a free port, so the tests don't collide with a service that is
// already running. Its address is then read from `service.url`.
beforeAll(async () => void (service = await startService({ port: 0 })));
afterAll(() => service.close());

/**
 * Opens a new kit at each call, so signing in the same e-mail address twice gives two devices of
 * one person. `user` is a function, called again at each use to get the user as the kit has it by
 * then.
 */
const signedIn = async (who = someone()) => ({ ...who, ...(await (await openKit(service.url)).signedIn(who.email)) });

// The picture goes up as a data URL and is fetched back from its public address, to compare type
// and bytes. A data URL of type text/html is refused. An emptied last name leaves no trailing
// space: "Ada Lovelace" becomes "Ada".
test('names and pictures are changed, kept and taken away', async () => {
  const { clerk, user } = await signedIn();
  await user().update({ firstName: 'Ada', lastName: 'Lovelace' });
  expect(user().fullName).toBe('Ada Lovelace');
  await user().setProfileImage({ file: `data:image/png;base64,${Buffer.from('picture').toString('base64')}` });
  await user().reload();
  const picture = await fetch(user().imageUrl);
  expect([user().hasImage, picture.headers.get('content-type'), await picture.text()]).toEqual([true, 'image/png', 'picture']);
  expect(await refusalOf(user().setProfileImage({ file: 'data:text/html;base64,AAAA' }))).toBe('form_param_format_invalid file');
  await user().setProfileImage({ file: null });
  await user().update({ lastName: '' });
  expect(clerk.user).toMatchObject({ hasImage: false, fullName: 'Ada' });
});

// An address that isn't proven yet can't become primary and is answered as if it didn't exist. A
// wrong code doesn't use up the check, since the right one still passes afterwards. The first
// address can go once the other is primary, which leaves one in the list.
test('an address is added, proven, made primary and removed', async () => {
  const { email, user } = await signedIn();
  expect(await refusalOf(user().createEmailAddress({ email: 'demo@example.com' }))).toBe('form_identifier_exists email_address');
  const added = await user().createEmailAddress({ email: `other-${email}` });
  expect(await refusalOf(user().update({ primaryEmailAddressId: added.id }))).toBe('resource_not_found');
  await added.prepareVerification({ strategy: 'email_code' });
  expect(await refusalOf(added.attemptVerification({ code: '000000' }))).toBe('form_code_incorrect code');
  expect((await added.attemptVerification({ code: CODE })).verification.status).toBe('verified');
  await user().update({ primaryEmailAddressId: added.id });
  expect(user().primaryEmailAddress?.emailAddress).toBe(`other-${email}`);
  await user().emailAddresses[0]?.destroy();
  await user().reload();
  expect(user().emailAddresses.map(({ emailAddress }) => emailAddress)).toEqual([`other-${email}`]);
});

// Signing out comes first because a client with a live session may not begin another sign-in. The
// password alone then leads to the second factor, whose number is masked: of +12025550199 the +1
// and the last two digits stay, with eight stars between.
test('a proven phone becomes the second factor', async () => {
  const { clerk, email, signIn, user } = await signedIn();
  const phone = await user().createPhoneNumber({ phoneNumber: '+1 (202) 555-0199' });
  await phone.prepareVerification();
  await phone.attemptVerification({ code: CODE });
  await phone.setReservedForSecondFactor({ reserved: true });
  await clerk.signOut();
  await signIn().password({ identifier: email, password: PASSWORD });
  expect(signIn().supportedSecondFactors[0]).toMatchObject({ strategy: 'phone_code', safeIdentifier: '+1********99' });
});

test('a new password needs the old one and can sign the other devices out', async () => {
  const { clerk, email, user } = await signedIn();
  const other = await (await openKit(service.url)).signedIn(email);
  // Gives the refusal's text, or undefined when the password was changed.
  const change = (currentPassword: string, newPassword: string, signOutOfOtherSessions = false) =>
    refusalOf(user().updatePassword({ currentPassword, newPassword, signOutOfOtherSessions }));
  expect(await change('wrong', 'a new password')).toBe('form_password_validation_failed current_password');
  expect(await change(PASSWORD, '12345678')).toBe('form_password_pwned new_password');
  expect(await change(PASSWORD, 'a new password')).toBeUndefined();
  // Skipping the cache makes the other kit ask the service, which is how it learns whether its
  // session still lives. After the first change it does; after the second, which signs other
  // devices out, its user becomes null.
  await other.clerk.session?.getToken({ skipCache: true });
  expect(other.clerk.user).not.toBeNull();
  expect(await change('a new password', 'one more password', true)).toBeUndefined();
  await other.clerk.session?.getToken({ skipCache: true }).catch(() => {});
  expect([other.clerk.user, clerk.user?.passwordEnabled]).toEqual([null, true]);
});

test('an authenticator app is set up, asked for and turned off', async () => {
  const { clerk, email, signIn, user } = await signedIn();
  const { secret, uri } = await user().createTOTP();
  expect(uri).toBe(`otpauth://totp/Korvu%3A${encodeURIComponent(email)}?issuer=Korvu&secret=${secret}`);
  // Creating the authenticator isn't enough: until a right code has been given, `totpEnabled`
  // stays false, also after a reload.
  expect(await refusalOf(user().verifyTOTP({ code: '000000' }))).toBe('form_code_incorrect code');
  await user().reload();
  expect(user().totpEnabled).toBe(false);
  expect((await user().verifyTOTP({ code: CODE })).backupCodes).toContain('backup-0001');
  await user().reload();
  expect(user()).toMatchObject({ totpEnabled: true, backupCodeEnabled: true });
  expect((await user().createBackupCode()).codes).toContain('backup-0001');

  await clerk.signOut();
  await signIn().password({ identifier: email, password: PASSWORD });
  // The password only gets as far as the second factor, so the sign-in needs the app's code before
  // it can be finalized.
  await signIn().mfa.verifyTOTP({ code: CODE });
  await signIn().finalize();
  await user().disableTOTP();
  await user().reload();
  expect(user().totpEnabled).toBe(false);
});

test('an outside account is connected, unless it is another’s, and disconnected', async () => {
  const { email, user } = await signedIn();
  // Plays the person at the outside provider by posting the form to the page the kit would open.
  // The redirect isn't followed, since fetch can't open a korvu: address. The result is the list
  // of connected addresses, empty when the connection failed.
  const connect = async (form: Record<string, string>) => {
    const account = await user().createExternalAccount({ strategy: 'oauth_google', redirectUrl: 'korvu://sso-callback' });
    await fetch(String(account.verification?.externalVerificationRedirectURL), { method: 'POST', body: new URLSearchParams(form), redirect: 'manual' });
    await user().reload();
    return user().verifiedExternalAccounts.map(({ emailAddress }) => emailAddress);
  };
  // This address belongs to the demo account that the service creates at its start.
  expect(await connect({ email: 'demo@example.com' })).toEqual([]);
  expect(await connect({ refused: '1' })).toEqual([]);
  expect(await connect({ email: `google-${email}` })).toEqual([`google-${email}`]);
  await user().verifiedExternalAccounts[0]?.destroy();
  await user().reload();
  expect(user().verifiedExternalAccounts).toEqual([]);
});

test('the devices are listed, and another one is signed out', async () => {
  const { clerk, email, user } = await signedIn();
  const other = await (await openKit(service.url)).signedIn(email);
  const sessions = await user().getSessions();
  // Sessions are expected in the order of signing in, so index 1 below is the other device.
  expect(sessions.map(({ id, status }) => [id, status])).toEqual([clerk, other.clerk].map(({ session }) => [session?.id, 'active']));
  await sessions[1]?.revoke();
  // The call may fail because the session is gone. The error is dropped, as the test looks at what
  // the kit holds afterwards.
  await other.clerk.session?.getToken({ skipCache: true }).catch(() => {});
  expect(other.clerk.session).toBeNull();
});

test('a change that matters asks again who it is when the sign-in is long past', async () => {
  const { account, clerk, user } = await signedIn();
  const session = () => clerk.session!;
  // Spares the test the ten minutes after which a proof is too old. Setting up an authenticator is
  // then refused, while a change of name still goes through.
  forgetProofs(account.id);
  expect(await refusalOf(user().createTOTP())).toBe('session_reverification_required');
  await user().update({ firstName: 'Ada' });

  // With no second factor on the account, asking for that level falls back to the first factor.
  const begun = await session().startVerification({ level: 'second_factor' });
  expect([begun.status, begun.supportedFirstFactors?.map(({ strategy }) => strategy)]).toEqual(['needs_first_factor', ['password', 'email_code']]);
  expect(await refusalOf(session().attemptFirstFactorVerification({ strategy: 'password', password: 'wrong' }))).toBe('form_password_incorrect password');
  expect((await session().attemptFirstFactorVerification({ strategy: 'password', password: PASSWORD })).status).toBe('complete');
  await user().createTOTP();
  await user().verifyTOTP({ code: CODE });

  forgetProofs(account.id);
  // Now that an authenticator exists, this level asks for it alone, whereas multi_factor wants the
  // first factor and then the second.
  expect((await session().startVerification({ level: 'second_factor' })).status).toBe('needs_second_factor');
  expect((await session().startVerification({ level: 'multi_factor' })).status).toBe('needs_first_factor');
  // The e-mail code is at index 1, after the password, as the list checked above shows.
  const email = begun.supportedFirstFactors?.[1] as { emailAddressId: string };
  await session().prepareFirstFactorVerification({ strategy: 'email_code', emailAddressId: email.emailAddressId });
  expect((await session().attemptFirstFactorVerification({ strategy: 'email_code', code: CODE })).status).toBe('needs_second_factor');
  // Half of a multi_factor check doesn't count as a proof: the change is refused until the second
  // factor has passed too.
  expect(await refusalOf(user().disableTOTP())).toBe('session_reverification_required');
  expect((await session().attemptSecondFactorVerification({ strategy: 'totp', code: CODE })).status).toBe('complete');
  await user().disableTOTP();
});

test('the account is deleted, and its sessions with it', async () => {
  const { clerk, email, signIn, user } = await signedIn();
  await user().delete();
  expect(clerk.user).toBeNull();
  // The old address and password no longer lead anywhere: the sign-in stays at its first step.
  await signIn().password({ identifier: email, password: PASSWORD });
  expect(signIn().status).toBe('needs_identifier');
});

test('the next step of one person is refused as a test wishes', async () => {
  const { email, user } = await signedIn();
  // The refusal is spent on one step, so the deletion fails and the update after it succeeds.
  refuseNext(email, 'not_allowed_access');
  expect(await refusalOf(user().delete())).toBe('not_allowed_access');
  expect(await refusalOf(user().update({ firstName: 'Ada' }))).toBeUndefined();
});
