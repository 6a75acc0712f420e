import { useClerk } from '@clerk/expo';
import type { ExternalAccountResource, OAuthStrategy, UserResource } from '@clerk/expo/types';

import { record } from '@/foundation/readers';

export interface Provider {
  strategy: OAuthStrategy;
  name: string;
}

interface SignInMethods {
  password: boolean;
  authenticator: boolean;
  backupCodes: boolean;
  /** Outside accounts that may be connected. */
  providers: Provider[];
}

type Signed = Pick<UserResource, 'passwordEnabled' | 'totpEnabled' | 'backupCodeEnabled'>;

/** The ways to sign in that the service offers, and those that the person has from before. */
function signInMethodsOf(userSettings: unknown, user: Signed): SignInMethods {
  const settings = record(userSettings);
  const attributes = record(settings?.attributes);
  const offers = (attribute: string) => record(attributes?.[attribute])?.enabled === true;
  return {
    password: settings ? offers('password') || user.passwordEnabled : true,
    authenticator: offers('authenticator_app') || user.totpEnabled,
    backupCodes: offers('backup_code') || user.backupCodeEnabled,
    providers: Object.values(record(settings?.social) ?? {}).flatMap((entry) => {
      const { enabled, strategy, name } = record(entry) ?? {};
      return enabled && strategy && name ? [{ strategy, name } as Provider] : [];
    }),
  };
}

export function useSignInMethods(user: UserResource): SignInMethods {
  // The kit knows what the service offers, but has no type for it.
  const { __internal_environment: environment } = useClerk() as { __internal_environment?: unknown };
  return signInMethodsOf(record(environment)?.userSettings, user);
}

/** Such as "Google". The kit would say "Google Account". */
export const providerName = (account: Pick<ExternalAccountResource, 'providerTitle'>) =>
  account.providerTitle().replace(/ Account$/, '');

/** Without those whose connecting was given up. */
export const connectedAccounts = ({ externalAccounts }: Pick<UserResource, 'externalAccounts'>) =>
  externalAccounts.filter(({ verification }) => verification?.status === 'verified');
