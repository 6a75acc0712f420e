/*
 * Renders the signed-out screens with the Clerk hooks, the router and the Google flow replaced,
 * and checks what a person sees and which calls go out. A test first puts a fake attempt into
 * `kit` and, where needed, parameters into `params`, since the screens read them while rendering.
 * Then `show` mounts the screen, `type` and `press` drive it, and `calls` or the router mocks tell
 * what came of it.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import type { ReactElement } from 'react';
import { KeyboardProvider } from 'react-native-keyboard-controller';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';

import { UNREACHABLE } from '../error-words';
import { fakeAttempts, serviceError } from '../fake-attempts';
import { EntryScreen } from './entry-screen';
import { ForgotPasswordScreen } from './forgot-password-screen';
import { ResetPasswordScreen } from './reset-password-screen';
import { TwoStepScreen } from './two-step-screen';
import { VerifyEmailScreen } from './verify-email-screen';

/**
 * Vitest moves `vi.mock` above the imports, so what its factories use has to be hoisted as well;
 * plain constants would not be set yet.
 */
const { kit, router, params, startSSOFlow } = vi.hoisted(() => ({
  kit: { signIn: {}, signUp: {} } as { signIn: unknown; signUp: unknown },
  router: { push: vi.fn(), back: vi.fn(), replace: vi.fn(), canGoBack: vi.fn(() => false) },
  params: {} as Record<string, string>,
  startSSOFlow: vi.fn(),
}));
// The hooks return the shared object itself, so a test only has to replace `kit.signIn` or
// `kit.signUp` before it renders.
vi.mock('@clerk/expo', () => ({ useSignIn: () => kit, useSignUp: () => kit }));
vi.mock('@clerk/expo/experimental', () => ({ useSSO: () => ({ startSSOFlow }) }));
vi.mock('expo-router', () => ({
  router,
  useRouter: () => router,
  useLocalSearchParams: () => params,
  // Renders its target as text, so that a redirect can be looked up like any other words.
  Redirect: ({ href }: { href: string }) => `Redirect to ${href}`,
}));

beforeEach(() => {
  // The mocked hook hands out this very object, so it is emptied in place; parameters of one test
  // would otherwise reach the next.
  for (const key in params) delete params[key];
  // Counts of calls, such as `not.toHaveBeenCalled`, would otherwise include those of earlier
  // tests.
  vi.clearAllMocks();
});
afterEach(cleanup);

/**
 * With metrics given at the start the provider renders its children at once, without waiting for a
 * native measurement.
 */
const metrics = { frame: { x: 0, y: 0, width: 390, height: 844 }, insets: { top: 47, right: 0, bottom: 34, left: 0 } };
const show = (element: ReactElement) =>
  render(
    <SafeAreaProvider initialMetrics={metrics}>
      <KeyboardProvider>{element}</KeyboardProvider>
    </SafeAreaProvider>,
  );

const input = (label: string) => screen.getByLabelText<HTMLInputElement>(label);
/**
 * Sets the whole value in one change event, as a paste does. The async `act` lets the updates and
 * promises that follow from it settle before the test goes on.
 */
const type = (label: string, value: string) =>
  act(async () => void fireEvent.change(input(label), { target: { value } }));
const press = (name: string) => act(async () => void fireEvent.click(screen.getByRole('button', { name })));

describe('EntryScreen', () => {
  it('puts a refusal under its input, which takes the focus', async () => {
    const error = serviceError('form_password_incorrect', 'password');
    kit.signIn = fakeAttempts({ answers: { password: { error } } }).signIn;
    show(<EntryScreen initialMode="sign-in" />);
    await type('Email', 'ada@korvu.app');
    await type('Password', 'guess');
    await press('Sign in');
    expect(screen.getByText('Incorrect password.')).toBeTruthy();
    expect(document.activeElement).toBe(input('Password'));

    // One edit is enough to withdraw the message, even before the new password is submitted.
    await type('Password', 'guess again');
    expect(screen.queryByText('Incorrect password.')).toBeNull();
  });

  it('goes on to the second factor', async () => {
    // The masked number is what the next screen shows, so it must reach the route unchanged.
    const factors = [{ strategy: 'phone_code', safeIdentifier: '+1 •• 42' }];
    kit.signIn = fakeAttempts({ factors, answers: { password: { status: 'needs_second_factor' } } }).signIn;
    show(<EntryScreen initialMode="sign-in" />);
    await type('Email', 'ada@korvu.app');
    await type('Password', 'secret');
    await press('Sign in');
    expect(router.push).toHaveBeenCalledWith({
      pathname: '/two-step',
      params: { factor: 'phone_code', destination: '+1 •• 42' },
    });
  });

  it('keeps what was typed when it turns to signing up, and has the trimmed address verified', async () => {
    const { signUp, calls } = fakeAttempts();
    kit.signUp = signUp;
    show(<EntryScreen initialMode="sign-in" />);
    await type('Email', ' ada@korvu.app ');
    // No password has been typed yet, so this only brings up a message, which the switch of mode
    // must then remove.
    await press('Sign in');
    expect(screen.getByText('Enter your password.')).toBeTruthy();

    await press('Sign up');
    expect(screen.queryByText('Enter your password.')).toBeNull();
    // Five characters are too few: the refusal comes from the app itself, and `calls` stays empty.
    await type('Password', 'short');
    await press('Create account');
    expect(screen.getByText('Password must be at least 8 characters.')).toBeTruthy();
    expect(calls).toEqual([]);

    // The address is not typed again: it is still there from signing in, and its outer spaces are
    // gone in the route.
    await type('Password', 'long enough');
    await press('Create account');
    expect(router.push).toHaveBeenCalledWith({ pathname: '/verify-email', params: { email: 'ada@korvu.app' } });
  });

  it('stays as it was when the browser of the Google sign-in is closed', async () => {
    // A closed browser yields no session and the type 'cancel', which must count neither as a
    // success nor as a failure.
    startSSOFlow.mockResolvedValue({ createdSessionId: null, authSessionResult: { type: 'cancel' } });
    show(<EntryScreen initialMode="sign-in" />);
    await press('Continue with Google');
    expect(startSSOFlow).toHaveBeenCalledOnce();
    // The pattern is broad on purpose, so that a failure in other words is found too; the dot
    // matches either form of apostrophe.
    expect(screen.queryByText(/couldn.t|wrong|try again/i)).toBeNull();
    expect(router.push).not.toHaveBeenCalled();
  });
});

describe('VerifyEmailScreen', () => {
  it('verifies a pasted code at once, and empties the field when it is refused', async () => {
    const error = serviceError('form_code_incorrect', 'code');
    const { signUp, calls } = fakeAttempts({ answers: { verifyEmailCode: { error } } });
    kit.signUp = signUp;
    params.email = 'ada@korvu.app';
    show(<VerifyEmailScreen />);
    expect(screen.getByText('ada@korvu.app')).toBeTruthy();

    // Eight digits among spaces and a dash: the first six make 123456, and since the code is
    // complete in one change, it is verified without a button.
    await type('Verification code', ' 12-34 56 78');
    expect(calls).toEqual([['verifyEmailCode', { code: '123456' }]]);
    expect(input('Verification code').value).toBe('');
    expect(screen.getByText('Incorrect code.')).toBeTruthy();
  });

  it('keeps the digits when the connection is lost', async () => {
    // A lost connection says nothing about the code, so the digits must stay for another try,
    // unlike after a refusal.
    const throws = new TypeError('Network request failed');
    kit.signUp = fakeAttempts({ answers: { verifyEmailCode: { throws } } }).signUp;
    show(<VerifyEmailScreen />);
    await type('Verification code', '123456');
    expect(input('Verification code').value).toBe('123456');
    expect(screen.getByText(UNREACHABLE)).toBeTruthy();
  });

  it('leads back to signing up only when there was nothing to verify at first', async () => {
    const { signUp } = fakeAttempts({ answers: { verifyEmailCode: { status: 'complete' } } });
    kit.signUp = signUp;
    show(<VerifyEmailScreen />);
    // The attempt is complete from here on. The open screen must stay all the same, or it would
    // flash the sign-up screen at someone who has just succeeded; only a screen mounted afterwards
    // redirects.
    await type('Verification code', '123456');
    expect(screen.queryByText('Redirect to /sign-up')).toBeNull();
    cleanup();
    show(<VerifyEmailScreen />);
    expect(screen.getByText('Redirect to /sign-up')).toBeTruthy();
  });
});

describe('TwoStepScreen', () => {
  it('takes a backup code as typed, in place of the authenticator', async () => {
    const { signIn, calls } = fakeAttempts({ status: 'needs_second_factor' });
    kit.signIn = signIn;
    params.factor = 'totp';
    show(<TwoStepScreen />);
    expect(screen.queryByRole('button', { name: 'Resend code' })).toBeNull();

    // Three digits don't complete a code, so nothing is sent, and the switch to a backup code must
    // not carry them over.
    await type('Verification code', '123');
    await press('Use a backup code');
    expect(input('Backup code').value).toBe('');
    // Letters and the dash stay as typed, and nothing goes out until the button is pressed.
    await type('Backup code', 'abc-def');
    expect(calls).toEqual([]);
    await press('Verify');
    expect(calls).toEqual([['verifyBackupCode', { code: 'abc-def' }]]);
  });

  // Each row breaks one condition: the first has the right status with a factor that the route
  // doesn't accept, the second a fitting factor with the wrong status.
  it.each([
    ['needs_second_factor', 'backup_code'],
    ['needs_identifier', 'totp'],
  ])('leads back to signing in for an attempt that %s and the factor %s', (status, factor) => {
    kit.signIn = fakeAttempts({ status }).signIn;
    params.factor = factor;
    show(<TwoStepScreen />);
    expect(screen.getByText('Redirect to /sign-in')).toBeTruthy();
  });
});

describe('ForgotPasswordScreen', () => {
  it.each([
    ['goes on once the code is sent', false, 1],
    ['leaves whoever has gone back meanwhile where they are', true, 0],
  ])('%s', async (_, isGone, pushes) => {
    const { signIn, attempt } = fakeAttempts();
    let sent = (_: { error: null }) => {};
    Object.assign(attempt, { create: () => new Promise((resolve) => (sent = resolve)) });
    kit.signIn = signIn;
    show(<ForgotPasswordScreen />);
    await type('Email', 'ada@korvu.app');
    await press('Send code');
    // Unmounting while the request is pending plays the part of going back.
    if (isGone) cleanup();
    await act(async () => sent({ error: null }));
    expect(router.push).toHaveBeenCalledTimes(pushes);
  });
});

describe('ResetPasswordScreen', () => {
  it('moves on from the code to the password, and sends both together', async () => {
    const { signIn, calls } = fakeAttempts({ answers: { submitPassword: { status: 'complete' } } });
    kit.signIn = signIn;
    show(<ResetPasswordScreen />);
    // The sixth digit completes the code, which moves the focus on without a key press.
    await type('Verification code', '123456');
    expect(document.activeElement).toBe(input('New password'));

    // Seven characters are one too few: the refusal takes the place of the hint, and not even the
    // code is sent.
    await type('New password', '1234567');
    await press('Reset password');
    expect(screen.queryByText('At least 8 characters.')).toBeNull();
    expect(calls).toEqual([]);

    // Eight characters just meet the rule, and typing them has brought the hint back.
    await type('New password', '12345678');
    expect(screen.getByText('At least 8 characters.')).toBeTruthy();
    await press('Reset password');
    // The order matters: the code is verified before the password is submitted, and the attempt is
    // finalized last.
    expect(calls.map(([name]) => name)).toEqual(['verifyCode', 'submitPassword', 'finalize']);
  });
});
