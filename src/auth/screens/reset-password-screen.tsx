/*
 * Takes the code and the new password in one form and submits them together. The attempt was
 * started on the screen before and lives in `signIn`, so this screen works only while there is
 * one. Failures of the reset and of resending the code share one feedback, shown under the inputs
 * or in the banner.
 */
import { useSignIn } from '@clerk/expo';
import { Redirect, useLocalSearchParams, useRouter } from 'expo-router';
import { useRef, useState } from 'react';
import type { TextInput } from 'react-native';

import { SubmitButton } from '@/controls/form/submit-button';
import { succeed } from '@/foundation/haptics';

import { PASSWORD_HINT } from '../input-checks';
import { AUTH_PATHS, challengeHref, first } from '../paths';
import { AuthHeading } from '../pieces/auth-heading';
import { AuthScreen } from '../pieces/auth-screen';
import { CodeField } from '../pieces/code-field';
import { CodeSentTo } from '../pieces/code-sent-to';
import { FieldGroup, Form } from '../pieces/form';
import { FormBanner } from '../pieces/form-banner';
import { PasswordField } from '../pieces/password-field';
import { ResendCode } from '../pieces/resend-code';
import { StepActions } from '../pieces/step-actions';
import { resendResetCode, resetPassword } from '../sign-in';
import { messageFor } from '../step';
import { useAuthTask } from '../use-auth-task';

/** Takes the code that was sent together with the new password. */
export function ResetPasswordScreen() {
  const router = useRouter();
  const { signIn } = useSignIn();
  // Used for the words in the heading only; without an address they fall back to "your email".
  const params = useLocalSearchParams<{ email?: string | string[] }>();
  const { busy, feedback, run, show, clear } = useAuthTask<'reset'>();
  const [code, setCode] = useState('');
  const [password, setPassword] = useState('');
  const passwordInput = useRef<TextInput>(null);
  // Noted once: the attempt goes when the person is signed in.
  const [isDue] = useState(() => Boolean(signIn.id));

  // Without an attempt, for instance when the route is opened directly, no code can be checked, so
  // the person starts over. The return stands below the hooks, which must run in the same order on
  // each render.
  if (!isDue) return <Redirect href={AUTH_PATHS.forgotPassword} />;

  // Called when the last digit is in, on the return key of the code input and after a refused
  // password.
  const focusPassword = () => passwordInput.current?.focus();

  const reset = () =>
    run('reset', () => resetPassword(signIn, code, password), {
      onSuccess({ challenge }) {
        // A second factor can still be due after the new password is set; the haptic is kept for
        // when nothing is left to do.
        if (challenge) router.push(challengeHref(challenge));
        else succeed();
      },
      // A refused code moves no focus and its digits stay in the input, where they can be
      // corrected.
      onFailure({ feedback: { field } }) {
        if (field === 'password') focusPassword();
      },
    });

  return (
    <AuthScreen back>
      <AuthHeading
        title="Set a new password"
        intro={<CodeSentTo destination={first(params.email)} otherwise="your email" />}
      />
      <Form>
        <FieldGroup>
          <CodeField
            autoFocus
            value={code}
            onChange={(digits) => {
              // `CodeField` has already dropped everything but digits and cut the rest to the
              // length of a code.
              setCode(digits);
              clear('code');
            }}
            onComplete={focusPassword}
            onSubmitEditing={focusPassword}
            error={messageFor(feedback, 'code')}
          />
          <PasswordField
            ref={passwordInput}
            isNew
            placeholder="New password"
            value={password}
            onChangeText={(text) => {
              setPassword(text);
              // Withdrawing the refusal also brings back the hint, whose place the message had
              // taken.
              clear('password');
            }}
            error={messageFor(feedback, 'password')}
            hint={PASSWORD_HINT}
            onSubmitEditing={reset}
          />
        </FieldGroup>
        <StepActions>
          <ResendCode
            send={() => resendResetCode(signIn)}
            onFailure={(failure) => show(failure.feedback)}
            disabled={busy !== null}
          />
        </StepActions>
        <FormBanner message={messageFor(feedback, null)} />
        <SubmitButton label="Reset password" loading={busy === 'reset'} onPress={reset} />
      </Form>
    </AuthScreen>
  );
}
