/*
 * Lets a person finish a pending sign-up by typing the code from their e-mail. The attempt held by
 * useSignUp decides whether the screen applies; the route parameter only helps to name the
 * address. Completing the code, submitting from the keyboard and pressing the button all lead to
 * verify, whose failures share one feedback with those of a resend. The other way out discards the
 * attempt and returns to the sign-up form.
 */
import { useSignUp } from '@clerk/expo';
import { Redirect, useLocalSearchParams } from 'expo-router';
import { useState } from 'react';

import { SubmitButton } from '@/controls/form/submit-button';
import { TextAction } from '@/controls/form/text-action';
import { succeed } from '@/foundation/haptics';

import { goBackOr } from '../go-back';
import { AUTH_PATHS, first } from '../paths';
import { AuthHeading } from '../pieces/auth-heading';
import { AuthScreen } from '../pieces/auth-screen';
import { CodeField } from '../pieces/code-field';
import { CodeSentTo } from '../pieces/code-sent-to';
import { Form } from '../pieces/form';
import { FormBanner } from '../pieces/form-banner';
import { ResendCode } from '../pieces/resend-code';
import { StepActions } from '../pieces/step-actions';
import { resendEmailCode, verifyEmailCode } from '../sign-up';
import { messageFor } from '../step';
import { useAuthTask } from '../use-auth-task';

/** Confirms the address of a new account with the code that was sent there. */
export function VerifyEmailScreen() {
  const { signUp } = useSignUp();
  const params = useLocalSearchParams<{ email?: string | string[] }>();
  const { busy, feedback, run, show, clear } = useAuthTask<'verify'>();
  const [code, setCode] = useState('');
  // Noted once: an attempt that completes here must not send the person back.
  const [isDue] = useState(() => Boolean(signUp.id) && signUp.status !== 'complete');

  // Must stay below the hooks above, which have to run on every render.
  if (!isDue) return <Redirect href={AUTH_PATHS.signUp} />;

  const verify = (digits: string) =>
    run('verify', () => verifyEmailCode(signUp, digits), {
      onSuccess: succeed,
      // Only a failure of the code itself empties the field; after any other, the same digits can
      // be submitted again.
      onFailure({ feedback: { field } }) {
        if (field === 'code') setCode('');
      },
    });

  // The reset is awaited before leaving, so the form is not reached with the old attempt still
  // pending. As isDue was noted at mount, the reset does not set off the redirect above as well.
  const changeEmail = async () => {
    await signUp.reset();
    goBackOr(AUTH_PATHS.signUp);
  };

  // The address of the attempt comes before the one in the route. The banner also takes messages
  // meant for 'identifier', since this screen has no address field to show them under.
  return (
    <AuthScreen back>
      <AuthHeading
        title="Verify your email"
        intro={<CodeSentTo destination={signUp.emailAddress ?? first(params.email)} otherwise="your email" />}
      />
      <Form>
        <CodeField
          autoFocus
          value={code}
          onChange={(digits) => {
            setCode(digits);
            clear('code');
          }}
          onComplete={verify}
          onSubmitEditing={() => verify(code)}
          error={messageFor(feedback, 'code')}
        />
        <StepActions>
          <ResendCode
            send={() => resendEmailCode(signUp)}
            onFailure={(failure) => show(failure.feedback)}
            disabled={busy !== null}
          />
          <TextAction label="Use a different email" tone="muted" onPress={changeEmail} />
        </StepActions>
        <FormBanner message={messageFor(feedback, null) ?? messageFor(feedback, 'identifier')} />
        <SubmitButton label="Verify" loading={busy === 'verify'} onPress={() => verify(code)} />
      </Form>
    </AuthScreen>
  );
}
