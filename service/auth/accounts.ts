import { passedCheck, type Check } from './codes';
import { newId } from './ids';
import { keepPassword, type Password } from './passwords';
import { Refusal } from './refusal';

/** Something of a person's that a check has shown to be theirs, or not yet. */
type Proven = { id: string; check: Check | null };

export type EmailAddress = Proven & { address: string };
export type PhoneNumber = Proven & { number: string; isSecondFactor: boolean };
/** An account with an outside provider, such as Google, that signs in here. */
export type Connection = Proven & { strategy: string; email: string };
/** An authenticator app. Its codes are the same for everyone, so its key needn't be kept. */
export type Authenticator = Proven;
type Picture = { id: string; type: string; bytes: Buffer };

export type Account = {
  id: string;
  firstName: string | null;
  lastName: string | null;
  password: Password | null;
  emails: EmailAddress[];
  primaryEmailId: string;
  phones: PhoneNumber[];
  connections: Connection[];
  authenticator: Authenticator | null;
  /** Whether each sign-in also asks for a code sent by e-mail. */
  mailsSecondCode: boolean;
  picture: Picture | null;
  lastSignInAt: number | null;
  createdAt: number;
  updatedAt: number;
};

export type SecondFactor = 'totp' | 'phone_code' | 'email_code';
type NewAccount = { email: string; password?: string; secondFactor?: SecondFactor };

const accounts = new Map<string, Account>();

export const isVerified = (thing: { check: Check | null }) => thing.check?.status === 'verified';

/** Someone's account by an e-mail address that is proven to be theirs. */
export function accountByEmail(email: string): Account | undefined {
  const wanted = email.trim().toLowerCase();
  return [...accounts.values()].find(({ emails }) => emails.some((it) => it.address.toLowerCase() === wanted && isVerified(it)));
}

export const accountById = (id: string) => accounts.get(id);

export const accountByPicture = (id: string) => [...accounts.values()].find(({ picture }) => picture?.id === id);

export const accountByConnection = (strategy: string, email: string) =>
  [...accounts.values()].find(({ connections }) => connections.some((it) => it.strategy === strategy && it.email === email && isVerified(it)));

/** Without a password the account signs in with an outside provider only. */
export function createAccount({ email, password, secondFactor }: NewAccount, id = newId('user')): Account {
  if (accountByEmail(email)) throw new Refusal('form_identifier_exists', 'email_address');
  const address: EmailAddress = { id: newId('idn'), address: email.trim(), check: passedCheck('email_code') };
  const now = Date.now();
  const account: Account = {
    id,
    firstName: null,
    lastName: null,
    password: password === undefined ? null : keepPassword(password),
    emails: [address],
    primaryEmailId: address.id,
    phones: secondFactor === 'phone_code' ? [{ id: newId('idn'), number: '+12025550142', check: passedCheck('phone_code'), isSecondFactor: true }] : [],
    connections: [],
    authenticator: secondFactor === 'totp' ? { id: newId('totp'), check: passedCheck('totp') } : null,
    mailsSecondCode: secondFactor === 'email_code',
    picture: null,
    lastSignInAt: null,
    createdAt: now,
    updatedAt: now,
  };
  accounts.set(id, account);
  return account;
}

/** To be called at every change: the kit takes a user for unchanged unless this time is later than before. */
export function noteChange(account: Account): void {
  account.updatedAt = Math.max(Date.now(), account.updatedAt + 1);
}

export function deleteAccount(id: string): void {
  accounts.delete(id);
}

export const primaryEmail = ({ emails, primaryEmailId }: Account) => emails.find(({ id }) => id === primaryEmailId)?.address ?? '';

export const hasAuthenticator = ({ authenticator }: Account) => authenticator !== null && isVerified(authenticator);

export const secondFactorPhone = ({ phones }: Account) => phones.find((phone) => phone.isSecondFactor && isVerified(phone));

const SEEDS: Record<string, SecondFactor | undefined> = { demo: undefined, free: undefined, totp: 'totp', phone: 'phone_code', mail: 'email_code' };

// Their ids stay the same, so that what a phone has kept for them is still theirs after the service was started anew.
for (const [name, secondFactor] of Object.entries(SEEDS)) {
  createAccount({ email: `${name}@example.com`, password: 'korvu-demo-1', secondFactor }, `user_${name}`).firstName = 'Ana';
}
