/*
 * Writes accounts and their addresses, phones, connections and checks as the JSON that the kit
 * reads. `userJson` is the full form and builds its lists from the smaller functions, while
 * `publicUserJson` is the short form that also goes out with a sign-in not yet finished. The state
 * of each proof passes through `checkJson`, which adds a refusal, if there is one, by way of
 * `refusalJson`.
 */
import type {
  ClerkAPIErrorJSON,
  EmailAddressJSON,
  ExternalAccountJSON,
  PhoneNumberJSON,
  PublicUserDataJSON,
  UserJSON,
  VerificationJSON,
} from '@clerk/expo/types';

import { hasAuthenticator, primaryEmail, secondFactorPhone, type Account, type Connection, type EmailAddress, type PhoneNumber } from '../accounts';
import type { Check } from '../codes';
import type { Refusal } from '../refusal';
import type { Wire } from './wire';

/**
 * The kit hands `param_name` on as `paramName`: a refusal about `code` arrives with `{ param_name:
 * 'code' }`, one without a param with an empty `meta`.
 */
export const refusalJson = ({ code, message, param }: Refusal): ClerkAPIErrorJSON => ({
  code,
  message,
  long_message: message,
  meta: param === undefined ? {} : { param_name: param },
});

/**
 * Expiry is worked out on reading and not stored. With `expiresAt` at 1000 a check is still
 * `unverified` at 1000 and `expired` at 1001. Any other status stays as it is, so a proven address
 * remains proven after that time. Without a check the result is null.
 */
export const checkJson = (check: Check | null): Wire<VerificationJSON> | null =>
  check && {
    object: 'verification',
    status: check.status === 'unverified' && Date.now() > check.expiresAt ? 'expired' : check.status,
    strategy: check.strategy,
    attempts: check.wrongCodes,
    expire_at: check.expiresAt,
    external_verification_redirect_url: check.page,
    error: check.refusal && refusalJson(check.refusal),
  };

export const emailJson = ({ id, address, check }: EmailAddress): Wire<EmailAddressJSON> => ({
  object: 'email_address',
  id,
  email_address: address,
  verification: checkJson(check),
  linked_to: [],
});

export const phoneJson = ({ id, number, check, isSecondFactor }: PhoneNumber): Wire<PhoneNumberJSON> => ({
  object: 'phone_number',
  id,
  phone_number: number,
  reserved_for_second_factor: isSecondFactor,
  default_second_factor: isSecondFactor,
  verification: checkJson(check),
  linked_to: [],
});

/**
 * The strategy goes out unchanged as the provider; the cast only satisfies the type.
 */
export const connectionJson = ({ id, strategy, email, check }: Connection): Wire<ExternalAccountJSON> => ({
  object: 'external_account',
  id,
  provider: strategy as ExternalAccountJSON['provider'],
  email_address: email,
  verification: checkJson(check),
});

/** `base` is the address under which this client reaches the sign-in service. */
export const pictureUrl = ({ picture }: Account, base: string) => (picture ? `${base}/pictures/${picture.id}` : '');

export function userJson(account: Account, base: string): Wire<UserJSON> {
  // A second-factor phone counts towards both backup codes and two-factor sign-in. An account
  // whose only second factor is a mailed code has `two_factor_enabled` true, but `totp_enabled`
  // and `backup_code_enabled` false.
  const hasSecondPhone = secondFactorPhone(account) !== undefined;
  return {
    object: 'user',
    id: account.id,
    first_name: account.firstName,
    last_name: account.lastName,
    image_url: pictureUrl(account, base),
    has_image: account.picture !== null,
    email_addresses: account.emails.map(emailJson),
    primary_email_address_id: account.primaryEmailId,
    phone_numbers: account.phones.map(phoneJson),
    external_accounts: account.connections.map(connectionJson),
    password_enabled: account.password !== null,
    totp_enabled: hasAuthenticator(account),
    backup_code_enabled: hasAuthenticator(account) || hasSecondPhone,
    two_factor_enabled: hasAuthenticator(account) || hasSecondPhone || account.mailsSecondCode,
    delete_self_enabled: true,
    last_sign_in_at: account.lastSignInAt,
    created_at: account.createdAt,
    updated_at: account.updatedAt,
  };
}

export const publicUserJson = (account: Account, base: string): Wire<PublicUserDataJSON> => ({
  first_name: account.firstName,
  last_name: account.lastName,
  image_url: pictureUrl(account, base),
  has_image: account.picture !== null,
  identifier: primaryEmail(account),
  user_id: account.id,
});
