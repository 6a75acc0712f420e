import { expect, it, vi } from 'vitest';

import { fakeAttempts, serviceError } from './fake-attempts';
import { signInWithGoogle } from './google-sign-in';

const kit = vi.hoisted(() => ({
  client: { reload: async () => ({ signedInSessions: [{ user: { emailAddresses: [{ emailAddress: 'ben@korvu.app' }] } }] }) },
  setActive: vi.fn(),
}));
vi.mock('@clerk/expo', () => ({ getClerkInstance: () => kit }));

type Start = Parameters<typeof signInWithGoogle>[0];

const done = { ok: true, challenge: null };
const failed = { ok: false, feedback: { message: "Couldn't sign you in with Google. Try again.", field: null } };
const browser = (type: string) => ({ createdSessionId: null, authSessionResult: { type } });

it.each([
  ['a new session', { createdSessionId: 'sess_1', authSessionResult: { type: 'success' } }, done],
  ['a closed browser', browser('dismiss'), undefined],
  ['someone who was signed in', { ...browser('success'), signIn: { existingSession: { sessionId: 'sess_1' } } }, done],
  ['an account that lacks details', { ...browser('success'), signIn: { status: 'needs_identifier' } }, failed],
  ['a kit that never opened the browser', { createdSessionId: null, authSessionResult: null }, failed],
])('ends with %s', async (_, answer, expected) => {
  expect(await signInWithGoogle((async () => answer) as unknown as Start)).toEqual(expected);
});

it('goes on to the second factor', async () => {
  const { signIn } = fakeAttempts({ status: 'needs_second_factor', factors: [{ strategy: 'totp' }] });
  expect(await signInWithGoogle((async () => ({ ...browser('success'), signIn })) as unknown as Start)).toEqual({
    ok: true,
    challenge: { factor: 'totp', destination: null },
  });
});

it('turns whatever is thrown into words', async () => {
  const start = async () => Promise.reject(serviceError('not_allowed_access'));
  expect(await signInWithGoogle(start)).toMatchObject({
    feedback: { message: "This email can't be used with Korvu." },
  });
});

it('leaves the session alone that somebody began in another tab', async () => {
  const start = async () => Promise.reject(serviceError('session_exists'));
  expect(await signInWithGoogle(start)).toMatchObject({
    feedback: { message: expect.stringContaining('signed in on this device already') },
  });
  expect(kit.setActive).not.toHaveBeenCalled();
});
