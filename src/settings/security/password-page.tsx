import { useUser } from '@clerk/expo';
import type { UserResource } from '@clerk/expo/types';
import { useRef, useState } from 'react';

import { isUnanswered, isWrongPassword } from '@/auth/error-words';
import { checkNewPassword } from '@/auth/input-checks';
import { succeed } from '@/foundation/haptics';
import { Button } from '@/kit/button';
import { disabled } from '@/kit/modifiers';
import { useLeavePage } from '@/kit/pages/use-leave-page';
import { useNativeText } from '@/kit/rows/native-text';
import { SectionFooter } from '@/kit/rows/section-notes';
import { Section } from '@/kit/section';
import { Toggle } from '@/kit/toggle';
import { showAlert } from '@/platform/alert';

import { ACCOUNT_ROUTES } from '../account/account-routes';
import { useAccountAction } from './account-action';
import { PasswordField } from './fields';
import { GuardedPage } from './guarded-page';

export default function PasswordPage() {
  const { user } = useUser();
  return user && <PasswordForm key={user.id} user={user} />;
}

function PasswordForm({ user }: { user: UserResource }) {
  const { guard, busy, error, run, clearError } = useAccountAction<'save'>(ACCOUNT_ROUTES.password);
  const { leave } = useLeavePage(ACCOUNT_ROUTES.password);
  const current = useNativeText();
  const next = useNativeText();
  const repeated = useNativeText();
  const [signOutOfOtherSessions, setSignOut] = useState(true);
  const [problem, setProblem] = useState<string | null>(null);
  const hasPassword = user.passwordEnabled;
  /** A new password that was sent, and whose answer never came. */
  const unsure = useRef<string | null>(null);

  const problemNow = () => {
    if (hasPassword && !current.value) return 'Enter your current password.';
    // An empty one is too short like any other.
    const short = checkNewPassword(next.value || ' ');
    if (short) return short.feedback.message;
    return next.value === repeated.value ? null : "The passwords don't match.";
  };
  const change = async () => {
    const wanted = { newPassword: next.value, signOutOfOtherSessions };
    try {
      await user.updatePassword({ ...(hasPassword && { currentPassword: current.value }), ...wanted });
    } catch (error) {
      if (isUnanswered(error)) unsure.current = next.value;
      else if (unsure.current !== null) {
        // It may be the current one by now. If it isn't, the first refusal tells what is wrong.
        const again = user.updatePassword({ currentPassword: unsure.current, ...wanted });
        const refusal = await again.then(() => null, (second: unknown) => second);
        if (refusal === null) return;
        if (!isWrongPassword(refusal)) throw refusal;
      }
      throw error;
    }
  };
  const save = async () => {
    const found = problemNow();
    setProblem(found);
    if (found) return;
    // Once it is saved, the account has a password in any case.
    const done = hasPassword ? 'Password changed' : 'Password set';
    const result = await run(
      'save',
      change,
      hasPassword ? "Couldn't change your password. Try again." : "Couldn't set your password. Try again.",
    );
    if (!result.ok) return;
    succeed();
    showAlert(done);
    leave();
  };

  const note = hasPassword ? null : "Your account doesn't have a password yet. Set one to sign in with your email.";
  const wrong = problem ?? error;
  const field = {
    onChange() {
      setProblem(null);
      clearError();
    },
    onSubmit: () => void save(),
  };
  return (
    <GuardedPage title="Password" guard={guard} reason="to change your password">
      <Section footer={(wrong ?? note) && <SectionFooter error={wrong}>{note}</SectionFooter>}>
        {hasPassword && <PasswordField {...field} text={current} placeholder="Current password" />}
        <PasswordField {...field} isNew text={next} placeholder="New password" />
        <PasswordField {...field} isNew text={repeated} placeholder="Confirm new password" />
      </Section>
      <Section>
        <Toggle label="Sign out of other devices" isOn={signOutOfOtherSessions} onIsOnChange={setSignOut} />
      </Section>
      <Section>
        <Button
          label={busy ? 'Saving…' : hasPassword ? 'Change password' : 'Set password'}
          onPress={() => void save()}
          modifiers={[disabled(busy !== null)]}
        />
      </Section>
    </GuardedPage>
  );
}
