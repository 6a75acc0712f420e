/*
 * Signs in and signs up on one screen, so that a switch of mode keeps what was typed. The password
 * form and the Google button share one task: `busy` tells which of them runs, gives that button
 * its spinner and disables the other. A success leads on to a challenge or to verifying the
 * address, or ends with a haptic; a failure appears under the input it names or in the banner.
 */
import { useSignIn, useSignUp } from '@clerk/expo';
import { useRouter } from 'expo-router';
import { useRef, useState } from 'react';
import type { TextInput } from 'react-native';

import { SubmitButton } from '@/controls/form/submit-button';
import { detent, succeed } from '@/foundation/haptics';

import { AUTH_PATHS, authHref, challengeHref } from '../paths';
import { AuthHeading } from '../pieces/auth-heading';
import { AuthScreen } from '../pieces/auth-screen';
import { EmailField } from '../pieces/email-field';
import { EntryFooter } from '../pieces/entry-footer';
import type { EntryMode } from '../pieces/entry-mode';
import { FieldGroup, Form } from '../pieces/form';
import { FormBanner } from '../pieces/form-banner';
import { GoogleButton } from '../pieces/google-button';
import { OrDivider } from '../pieces/or-divider';
import { PasswordAside } from '../pieces/password-aside';
import { PasswordField } from '../pieces/password-field';
import type { Challenge } from '../second-factor';
import { signInWithPassword } from '../sign-in';
import { signUpWithPassword } from '../sign-up';
import { messageFor, type StepFailure } from '../step';
import { useAuthTask } from '../use-auth-task';
import { useGoogleSignIn } from '../use-google-sign-in';

const WORDS = {
  'sign-in': { title: 'Sign in to Korvu', submit: 'Sign in' },
  'sign-up': { title: 'Create your account', submit: 'Create account' },
} as const;

export const SignInScreen = () => <EntryScreen initialMode="sign-in" />;
export const SignUpScreen = () => <EntryScreen initialMode="sign-up" />;

/** Signs in or creates an account, with Google or with an address and a password. */
export function EntryScreen({ initialMode }: { initialMode: EntryMode }) {
  const router = useRouter();
  const { signIn } = useSignIn();
  const { signUp } = useSignUp();
  const google = useGoogleSignIn();
  const { busy, feedback, run, clear, reset } = useAuthTask<'submit' | 'google'>();

  // The prop only seeds the state. A switch changes the mode here and leaves the route alone.
  const [mode, setMode] = useState(initialMode);
  const [email, setEmail] = useState('');
  const [password, setPassword] = useState('');
  // The refs serve the return key, which moves from the address to the password, and the focus
  // after a refusal.
  const emailInput = useRef<TextInput>(null);
  const passwordInput = useRef<TextInput>(null);

  // The signed-out layout leads home once the new session is active.
  const goOn = ({ challenge }: { challenge: Challenge | null }) => {
    // With a challenge the sign-in is not finished yet, so the haptic for success is left out and
    // the next screen takes over.
    if (challenge) router.push(challengeHref(challenge));
    else succeed();
  };

  // The address input goes by the name 'identifier' in feedback. A failure without a field moves
  // no focus, as its message stands in the banner.
  const focusRefused = ({ feedback: { field } }: StepFailure) => {
    if (field === 'identifier') emailInput.current?.focus();
    if (field === 'password') passwordInput.current?.focus();
  };

  const submit = () => {
    if (mode === 'sign-in') {
      return run('submit', () => signInWithPassword(signIn, email, password), {
        onSuccess: goOn,
        onFailure: focusRefused,
      });
    }
    // A new account may still need its address verified; only without that step is this already
    // the end.
    return run('submit', () => signUpWithPassword(signUp, email, password), {
      onSuccess({ verifyEmail }) {
        // The next screen shows this address, so spaces typed around it are cut off here.
        if (verifyEmail) router.push(authHref(AUTH_PATHS.verifyEmail, { email: email.trim() }));
        else succeed();
      },
      onFailure: focusRefused,
    });
  };

  const forgot = () => {
    // An input of nothing but spaces counts as empty: the route then gets no `email` at all, and
    // the next screen starts with an empty input.
    const known = email.trim();
    router.push(authHref(AUTH_PATHS.forgotPassword, known ? { email: known } : undefined));
  };

  const switchMode = () => {
    detent();
    // Drops the messages of the mode that is left, as "Enter your password." would otherwise still
    // stand on the form for a new account. Address and password stay.
    reset();
    setMode(mode === 'sign-in' ? 'sign-up' : 'sign-in');
  };

  // The footer is disabled during either task, so that the mode can't change under an answer that
  // is still to come.
  return (
    <AuthScreen footer={<EntryFooter mode={mode} onSwitch={switchMode} disabled={busy !== null} />}>
      <AuthHeading mark title={WORDS[mode].title} />
      <Form>
        <GoogleButton
          loading={busy === 'google'}
          disabled={busy === 'submit'}
          onPress={() => run('google', google.start, { onSuccess: goOn })}
        />
        <OrDivider />
        <FieldGroup>
          <EmailField
            ref={emailInput}
            value={email}
            onChangeText={(text) => {
              setEmail(text);
              // The refusal was about the earlier text, so typing withdraws it.
              clear('identifier');
            }}
            error={messageFor(feedback, 'identifier')}
            returnKeyType="next"
            submitBehavior="submit"
            onSubmitEditing={() => passwordInput.current?.focus()}
          />
          <PasswordField
            ref={passwordInput}
            isNew={mode === 'sign-up'}
            placeholder="Password"
            value={password}
            onChangeText={(text) => {
              setPassword(text);
              clear('password');
            }}
            error={messageFor(feedback, 'password')}
            onSubmitEditing={submit}
          />
          <PasswordAside mode={mode} onForgot={forgot} disabled={busy !== null} />
        </FieldGroup>
        <FormBanner message={messageFor(feedback, null)} />
        <SubmitButton
          label={WORDS[mode].submit}
          loading={busy === 'submit'}
          disabled={busy === 'google'}
          onPress={submit}
        />
      </Form>
    </AuthScreen>
  );
}
