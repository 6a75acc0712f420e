/*
 * Guards the second step of a sign-in, then collects a code and has it checked. The factor and its
 * masked destination arrive as route parameters, while the attempt comes from useSignIn; the form
 * mounts only when both say that a second factor is due. One text state serves two inputs, the
 * factor's own code and a backup code, and a completed code, the keyboard and the button all end
 * in the same verify call. Failures of verifying and of resending share one feedback.
 */
import { useSignIn } from '@clerk/expo';
import { Redirect, useLocalSearchParams } from 'expo-router';
import { useState } from 'react';

import { SubmitButton } from '@/controls/form/submit-button';
import { TextAction } from '@/controls/form/text-action';
import { TextField } from '@/controls/form/text-field';
import { succeed } from '@/foundation/haptics';

import { CODE_LENGTH } from '../input-checks';
import { AUTH_PATHS, challengeFrom } from '../paths';
import { AuthHeading } from '../pieces/auth-heading';
import { AuthScreen } from '../pieces/auth-screen';
import { CodeField } from '../pieces/code-field';
import { CodeSentTo } from '../pieces/code-sent-to';
import { Form } from '../pieces/form';
import { FormBanner } from '../pieces/form-banner';
import { ResendCode } from '../pieces/resend-code';
import { StepActions } from '../pieces/step-actions';
import { BACK_TO_FACTOR, needsSecondFactor, type Challenge } from '../second-factor';
import { resendSecondFactorCode, verifySecondFactor } from '../sign-in';
import { messageFor } from '../step';
import { useAuthTask } from '../use-auth-task';

/** Asks for the second factor of an account with two-step verification. */
export function TwoStepScreen() {
  const { signIn } = useSignIn();
  const challenge = challengeFrom(useLocalSearchParams<{ factor?: string; destination?: string }>());
  // Noted once: an attempt that completes here must not send the person back.
  const [isDue] = useState(() => needsSecondFactor(signIn));

  // Both hooks and the noted state run above this line, so the early return never changes the
  // order of hooks.
  if (!challenge || !isDue) return <Redirect href={AUTH_PATHS.signIn} />;
  return <SecondFactor challenge={challenge} />;
}

function SecondFactor({ challenge }: { challenge: Challenge }) {
  const { signIn } = useSignIn();
  const { busy, feedback, run, show, clear } = useAuthTask<'verify'>();
  const [code, setCode] = useState('');
  const [isBackup, setBackup] = useState(false);
  const { factor } = challenge;
  const backToFactor = BACK_TO_FACTOR[factor];

  // Takes the text as an argument because a completed code can arrive before the render that puts
  // it into the state.
  const verify = (text: string) =>
    run('verify', () => verifySecondFactor(signIn, isBackup ? 'backup_code' : factor, text), {
      onSuccess: succeed,
      onFailure({ feedback: { field } }) {
        // Calls setCode directly: change would also clear the feedback for the code, which has
        // only just been set. Other failures keep the text for another try.
        if (field === 'code') setCode('');
      },
    });

  const change = (text: string) => {
    setCode(text);
    clear('code');
  };

  // Both inputs share one text, so it is emptied here; otherwise half-typed digits would turn up
  // in the backup field.
  const switchInput = () => {
    setBackup(!isBackup);
    change('');
  };

  const input = {
    value: code,
    error: messageFor(feedback, 'code'),
    onSubmitEditing: () => verify(code),
  };

  // The actions depend on the factor: totp offers only the backup switch, as no code was sent;
  // phone_code offers the switch and a resend; email_code has a null way back and offers only the
  // resend.
  return (
    <AuthScreen back>
      <AuthHeading
        title="Two-step verification"
        intro={isBackup ? 'Enter one of your backup codes.' : <FactorIntro challenge={challenge} />}
      />
      <Form>
        {isBackup ? (
          <TextField
            {...input}
            autoFocus
            onChangeText={change}
            placeholder="Backup code"
            autoCapitalize="none"
            autoCorrect={false}
            spellCheck={false}
            autoComplete="off"
            returnKeyType="go"
          />
        ) : (
          <CodeField {...input} autoFocus onChange={change} onComplete={verify} />
        )}
        {(backToFactor || factor !== 'totp') && (
          <StepActions>
            {backToFactor && (
              <TextAction label={isBackup ? backToFactor : 'Use a backup code'} tone="muted" onPress={switchInput} />
            )}
            {!isBackup && factor !== 'totp' && (
              <ResendCode
                send={() => resendSecondFactorCode(signIn, factor)}
                onFailure={(failure) => show(failure.feedback)}
                disabled={busy !== null}
              />
            )}
          </StepActions>
        )}
        <FormBanner message={messageFor(feedback, null)} />
        <SubmitButton label="Verify" loading={busy === 'verify'} onPress={() => verify(code)} />
      </Form>
    </AuthScreen>
  );
}

function FactorIntro({ challenge: { factor, destination } }: { challenge: Challenge }) {
  if (factor === 'totp') return `Enter the ${CODE_LENGTH}-digit code from your authenticator app.`;
  return <CodeSentTo destination={destination} otherwise={factor === 'phone_code' ? 'your phone' : 'your email'} />;
}
