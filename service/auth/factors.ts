import type { SignInFirstFactorJSON, SignInSecondFactorJSON } from '@clerk/expo/types';

import { hasAuthenticator, isVerified, secondFactorPhone, type Account, type EmailAddress, type PhoneNumber } from './accounts';

/** An address as it may be shown to someone who hasn't proved yet that it is theirs. */
const maskedEmail = ({ address }: EmailAddress) => address.replace(/(?<=^.).*(?=@)/, '***');
const maskedPhone = ({ number }: PhoneNumber) => number.replace(/(?<=^..).*(?=..$)/, (middle) => '*'.repeat(middle.length));

const emailFactor = <S extends string>(strategy: S, email: EmailAddress) => ({
  strategy,
  email_address_id: email.id,
  safe_identifier: maskedEmail(email),
});

const provenEmails = ({ emails }: Account) => emails.filter(isVerified);

const passwordFactors = ({ password }: Account): SignInFirstFactorJSON[] => (password ? [{ strategy: 'password' }] : []);

/** How someone may begin to sign in. */
export const signInFactors = (account: Account): SignInFirstFactorJSON[] => [
  ...passwordFactors(account),
  ...provenEmails(account).map((email) => emailFactor('reset_password_email_code', email)),
];

/** How someone who is signed in may show that it is still them. */
export const confirmingFactors = (account: Account): SignInFirstFactorJSON[] => [
  ...passwordFactors(account),
  ...provenEmails(account).map((email) => emailFactor('email_code', email)),
];

/** The second factors that a person has chosen; a backup code stands in for each of them. */
export function ownSecondFactors(account: Account): SignInSecondFactorJSON[] {
  const phone = secondFactorPhone(account);
  const factors: SignInSecondFactorJSON[] = [
    ...(hasAuthenticator(account) ? [{ strategy: 'totp' as const }] : []),
    ...(phone ? [{ strategy: 'phone_code' as const, phone_number_id: phone.id, safe_identifier: maskedPhone(phone) }] : []),
  ];
  return factors.length ? [...factors, { strategy: 'backup_code' }] : [];
}

/** All that a sign-in asks for after the first factor; nothing for most accounts. */
export const secondFactors = (account: Account): SignInSecondFactorJSON[] => [
  ...ownSecondFactors(account),
  ...(account.mailsSecondCode ? provenEmails(account).map((email) => emailFactor('email_code', email)) : []),
];
