/*
 * Asks for an address, has a reset code sent to it and opens the screen that takes the code. That
 * screen carries on with the attempt held by `signIn`; the route hands over just the address,
 * which is shown there.
 */
import { useSignIn } from '@clerk/expo';
import { useLocalSearchParams, useRouter } from 'expo-router';
import { useState } from 'react';

import { SubmitButton } from '@/controls/form/submit-button';
import { useIsThere } from '@/foundation/is-there';

import { AUTH_PATHS, authHref, first } from '../paths';
import { AuthHeading } from '../pieces/auth-heading';
import { AuthScreen } from '../pieces/auth-screen';
import { EmailField } from '../pieces/email-field';
import { Form } from '../pieces/form';
import { FormBanner } from '../pieces/form-banner';
import { sendResetCode } from '../sign-in';
import { messageFor } from '../step';
import { useAuthTask } from '../use-auth-task';

/** Has a code sent that lets the person set a new password. */
export function ForgotPasswordScreen() {
  const router = useRouter();
  const { signIn } = useSignIn();
  const params = useLocalSearchParams<{ email?: string | string[] }>();
  const { busy, feedback, run, clear } = useAuthTask<'send'>();
  // The parameter may be a list or missing: `first` takes one value, and without one the input
  // starts empty. It only seeds the state, so a later change of the route doesn't overwrite what
  // was typed.
  const [email, setEmail] = useState(first(params.email) ?? '');
  const isShown = useIsThere();

  // Both the return key and the button end up here. The address goes out as typed and is trimmed
  // only for the route.
  const send = () =>
    run('send', () => sendResetCode(signIn, email), {
      onSuccess() {
        // Who has gone back before the code was sent signs in by now.
        if (isShown.current) router.push(authHref(AUTH_PATHS.resetPassword, { email: email.trim() }));
      },
    });

  return (
    <AuthScreen back>
      <AuthHeading title="Reset your password" intro="Enter your email and we’ll send you a code." />
      <Form>
        <EmailField
          autoFocus
          value={email}
          onChangeText={(text) => {
            setEmail(text);
            clear('identifier');
          }}
          error={messageFor(feedback, 'identifier')}
          returnKeyType="send"
          onSubmitEditing={send}
        />
        <FormBanner message={messageFor(feedback, null)} />
        <SubmitButton label="Send code" loading={busy === 'send'} onPress={send} />
      </Form>
    </AuthScreen>
  );
}
