import type { UserResource } from '@clerk/expo/types';

import { NavRow } from '@/kit/rows/nav-row';
import { SectionHeader } from '@/kit/rows/section-notes';
import { Section } from '@/kit/section';

import { ACCOUNT_ROUTES } from './account-routes';
import { emailOf } from './person';
import { connectedAccounts, providerName, useSignInMethods } from './sign-in-methods';

/** The ways in which the person signs in, each with a page of its own. */
export function SignInSection({ user }: { user: UserResource }) {
  const { password, authenticator, providers } = useSignInMethods(user);
  const connected = connectedAccounts(user);
  return (
    <Section header={<SectionHeader>{'Email & password'}</SectionHeader>}>
      <NavRow value={ACCOUNT_ROUTES.emails} title="Email" detail={emailOf(user) ?? undefined} />
      {password && (
        <NavRow value={ACCOUNT_ROUTES.password} title="Password" detail={user.passwordEnabled ? undefined : 'Not set'} />
      )}
      {authenticator && (
        <NavRow value={ACCOUNT_ROUTES.twoStep} title="Two-step verification" detail={user.totpEnabled ? 'On' : 'Off'} />
      )}
      {(providers.length > 0 || connected.length > 0) && (
        <NavRow
          value={ACCOUNT_ROUTES.connections}
          title="Connected accounts"
          detail={connected.map(providerName).join(', ')}
        />
      )}
      <NavRow value={ACCOUNT_ROUTES.devices} title="Devices" />
    </Section>
  );
}
