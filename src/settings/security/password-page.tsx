import { useUser } from '@clerk/expo';
import type { UpdateUserPasswordParams, UserResource } from '@clerk/expo/types';
import { useRef, useState } from 'react';

import { clerkErrorCode, isUnanswered } from '@/auth/error-words';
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

/** The service's error codes for a current password that isn't the account's. */
const WRONG_PASSWORD = new Set(['form_password_incorrect', 'form_password_validation_failed']);

/** `unsure` holds a new password that was sent, and whose answer never came. */
async function changePassword(
  user: UserResource,
  currentPassword: string | undefined,
  wanted: Omit<UpdateUserPasswordParams, 'currentPassword'>,
  unsure: { current: string | null },
): Promise<void> {
  try {
    await user.updatePassword({ ...(currentPassword !== undefined && { currentPassword }), ...wanted });
  } catch (refusal) {
    if (isUnanswered(refusal)) unsure.current = wanted.newPassword;
    if (isUnanswered(refusal) || unsure.current === null) throw refusal;
    // It may be the current one by now. If it isn't, the refusal was about something else.
    await user.updatePassword({ currentPassword: unsure.current, ...wanted }).catch((other: unknown) => {
      throw WRONG_PASSWORD.has(clerkErrorCode(other) ?? '') ? refusal : other;
    });
  }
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
  const unsure = useRef<string | null>(null);

  const problemNow = () => {
    if (hasPassword && !current.value) return 'Enter your current password.';
    // An empty one is too short like any other.
    const short = checkNewPassword(next.value || ' ');
    if (short) return short.feedback.message;
    return next.value === repeated.value ? null : "The passwords don't match.";
  };
  const change = () =>
    changePassword(user, hasPassword ? current.value : undefined, { newPassword: next.value, signOutOfOtherSessions }, unsure);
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
