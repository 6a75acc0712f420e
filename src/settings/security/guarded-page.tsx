import type { ReactNode } from 'react';

import { SettingsPage } from '@/kit/pages/settings-page';

import { ConfirmIdentity } from './confirm-identity';
import type { Guard } from './guard';

interface GuardedPageProps {
  title: string;
  guard: Guard;
  /** Ends the sentence that asks for the password or a code: "to change your email". */
  reason: string;
  children?: ReactNode;
}

/** A page of the account. While the service wants to know who the person is, that question takes the place of its content. */
export function GuardedPage({ title, guard, reason, children }: GuardedPageProps) {
  const { check, verified, cancelCheck } = guard;
  if (!check) return <SettingsPage title={title}>{children}</SettingsPage>;
  return (
    <IdentityPage>
      <ConfirmIdentity
        level={check.level}
        onVerified={verified}
        onCancel={cancelCheck}
        purpose={{ reason, action: 'Continue', working: 'Checking…' }}
      />
    </IdentityPage>
  );
}

export const IdentityPage = ({ children }: { children: ReactNode }) => <SettingsPage title="Confirm it's you">{children}</SettingsPage>;
