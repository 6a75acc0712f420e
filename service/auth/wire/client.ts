/*
 * Turns a client, its sessions and its open sign-in and sign-up into the JSON that the kit reads.
 * `clientJson` is the outermost form and calls the others for its parts. It hands `base` down to
 * sessions and sign-ins, since tokens name it as their issuer and picture addresses begin with it.
 */
import type { ClientJSON, SessionJSON, SignInJSON, SignUpJSON } from '@clerk/expo/types';

import { accountById } from '../accounts';
import { liveSessions, type Client, type SignIn, type SignUp } from '../clients';
import { secondFactors, signInFactors } from '../factors';
import type { Session } from '../sessions';
import { sessionToken } from '../tokens';
import { checkJson, publicUserJson, userJson } from './user';
import type { Wire } from './wire';

/**
 * Signs a new token at each call, so reading a session also renews its token.
 */
export const sessionJson = (session: Session, base: string): Wire<SessionJSON> => ({
  object: 'session',
  id: session.id,
  status: 'active',
  expire_at: session.expiresAt,
  abandon_at: session.expiresAt,
  last_active_at: session.lastActiveAt,
  last_active_token: { object: 'token', jwt: sessionToken(session, base) },
  user: userJson(session.account, base),
  public_user_data: publicUserJson(session.account, base),
  created_at: session.createdAt,
  updated_at: session.lastActiveAt,
});

export function signInJson(signIn: SignIn, base: string): Wire<SignInJSON> {
  // Without an account both factor lists are empty, and `user_data` is undefined, which JSON
  // leaves out.
  const account = signIn.userId === null ? undefined : accountById(signIn.userId);
  return {
    object: 'sign_in',
    id: signIn.id,
    status: signIn.status,
    identifier: signIn.identifier,
    supported_identifiers: ['email_address'],
    user_data: account && publicUserJson(account, base),
    supported_first_factors: account ? signInFactors(account) : [],
    supported_second_factors: account ? secondFactors(account) : [],
    first_factor_verification: checkJson(signIn.first),
    second_factor_verification: checkJson(signIn.second),
    created_session_id: signIn.sessionId,
  };
}

/**
 * `created` decides the state: without it the status is `missing_requirements` and the address
 * counts as unverified, with it the status is `complete` and that list is empty. While there is no
 * check, spreading null adds no fields and the next action is `needs_prepare`.
 */
export const signUpJson = (signUp: SignUp): Wire<SignUpJSON> => ({
  object: 'sign_up',
  id: signUp.id,
  status: signUp.created ? 'complete' : 'missing_requirements',
  required_fields: ['email_address', 'password'],
  optional_fields: [],
  missing_fields: [],
  unverified_fields: signUp.created ? [] : ['email_address'],
  email_address: signUp.email,
  has_password: signUp.password !== null,
  verifications: {
    email_address: { ...checkJson(signUp.check), next_action: signUp.check ? 'needs_attempt' : 'needs_prepare', supported_strategies: ['email_code'] },
  },
  created_session_id: signUp.created?.sessionId,
  created_user_id: signUp.created?.userId,
});

export function clientJson(client: Client, base: string): Wire<ClientJSON> {
  // The last session in this list is reported as the last active one; with an empty list that
  // field is undefined.
  const sessions = liveSessions(client);
  return {
    object: 'client',
    id: client.id,
    sessions: sessions.map((session) => sessionJson(session, base)),
    sign_in: client.signIn && signInJson(client.signIn, base),
    sign_up: client.signUp && signUpJson(client.signUp),
    last_active_session_id: sessions.at(-1)?.id,
    created_at: client.createdAt,
    updated_at: client.updatedAt,
  };
}
