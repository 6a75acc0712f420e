/*
 * Leads a client through signing in, by password, ticket, outside provider or a reset code sent by
 * e-mail. The state lives in client.signIn, and its status decides which step is taken next:
 * needs_first_factor, then needs_new_password for a reset, needs_second_factor if the account has
 * one, and complete. The ways in meet in passFirst, which either asks for the second factor or
 * starts the session through complete. A provider sign-in starts at needs_identifier and moves on
 * when the callback in withProvider runs.
 */
import { accountByConnection, accountByEmail, accountById, type Account } from '../accounts';
import { answer, emailField, field, type Call } from '../call';
import { beginningClient } from '../caller';
import type { Client, SignIn } from '../clients';
import { enterCode, passedCheck, refuse, startCheck, type Check } from '../codes';
import { secondFactors } from '../factors';
import { newId } from '../ids';
import { checkNewPassword, enterPassword, isLeaked, keepPassword } from '../passwords';
import { askProvider } from '../provider';
import { Refusal } from '../refusal';
import type { Routes } from '../router';
import { revokeSessions, startSession } from '../sessions';
import { redeemTicket } from '../tickets';
import { signInJson } from '../wire/client';

/** The one code that begins a sign-in: the one by which a forgotten password is set anew. */
const RESET_CODE = 'reset_password_email_code';

/**
 * Replaces the sign-in that the client had before, so an older id is no longer found. Without an
 * account it waits at needs_identifier.
 */
const beginSignIn = (client: Client, account?: Account, identifier: string | null = null): SignIn =>
  (client.signIn = {
    id: newId('sia'),
    status: account ? 'needs_first_factor' : 'needs_identifier',
    userId: account?.id ?? null,
    identifier,
    first: null,
    second: null,
    sessionId: null,
  });

function create(call: Call) {
  const client = beginningClient(call);
  const strategy = field(call, 'strategy');
  if (strategy === 'oauth_google') return answer(call, signInJson(withProvider(call, client), call.base));
  if (strategy === 'ticket') {
    // Redeemed first, so a refused ticket leaves the client's earlier sign-in in place.
    const account = redeemTicket(field(call, 'ticket'));
    passFirst(call, client, beginSignIn(client, account), account);
  } else {
    const identifier = emailField(call, 'identifier');
    const account = accountByEmail(identifier);
    if (!account) throw new Refusal('form_identifier_not_found', 'identifier');
    const password = field(call, 'password');
    // A wrong password throws here, before beginSignIn replaces the earlier sign-in. With no
    // password given, the new sign-in stays at needs_first_factor.
    if (password) tryPassword(account, password);
    const signIn = beginSignIn(client, account, identifier);
    if (password) {
      signIn.first = passedCheck('password');
      passFirst(call, client, signIn, account);
    }
  }
  return current(call);
}

/**
 * The order matters: only someone who entered the right password learns that it has leaked.
 */
function tryPassword(account: Account, password: string): void {
  enterPassword(account, password);
  if (isLeaked(password)) throw new Refusal('form_password_compromised', 'password');
}

/** Sends the person to the outside provider. What they answer there is found when the app reads the sign-in again. */
function withProvider(call: Call, client: Client): SignIn {
  const strategy = field(call, 'strategy');
  const signIn = beginSignIn(client);
  const check: Check = (signIn.first = startCheck(strategy));
  // Runs later, when the provider has answered. It changes the same check and signIn objects that
  // the client holds, which is how a later read sees the outcome.
  check.page = askProvider(call.base, field(call, 'redirect_url'), (email) => {
    if (email === null) return refuse(check, 'oauth_access_denied');
    signIn.identifier = email;
    // A connection made earlier wins over an account that merely has the same address.
    const account = accountByConnection(strategy, email) ?? accountByEmail(email);
    if (!account) {
      // The app goes on with a new account for this person.
      check.status = 'transferable';
      check.refusal = new Refusal('external_account_not_found');
      return;
    }
    // Added once, so the next sign-in with this provider finds the account by its connection.
    if (!accountByConnection(strategy, email)) account.connections.push({ id: newId('eac'), strategy, email, check: passedCheck(strategy) });
    check.status = 'verified';
    signIn.userId = account.id;
    passFirst(call, client, signIn, account);
  });
  return signIn;
}

function passFirst(call: Call, client: Client, signIn: SignIn, account: Account): void {
  if (secondFactors(account).length) signIn.status = 'needs_second_factor';
  else complete(call, client, signIn, account);
}

function complete(call: Call, client: Client, signIn: SignIn, account: Account): void {
  const session = startSession(account, call.userAgent);
  client.sessionIds.push(session.id);
  signIn.status = 'complete';
  signIn.sessionId = session.id;
}

/** The sign-in that the call's path names, and whose it is. */
function underWay({ client, params }: Call) {
  const signIn = client?.signIn;
  const account = accountById(signIn?.userId ?? '');
  // An id that is not the client's current sign-in gets the same refusal as no sign-in at all.
  if (!client || !signIn || signIn.id !== params.id || !account) throw new Refusal('resource_not_found');
  return { client, signIn, account };
}

function current(call: Call) {
  const signIn = call.client?.signIn;
  // create has no id in its path, so the client's sign-in stands for itself there. No account is
  // needed, so a provider sign-in can be read while it waits.
  if (!signIn || (call.params.id ?? signIn.id) !== signIn.id) throw new Refusal('resource_not_found');
  return answer(call, signInJson(signIn, call.base));
}

function sendFirstCode(call: Call) {
  if (field(call, 'strategy') !== RESET_CODE) throw new Refusal('strategy_for_user_invalid');
  underWay(call).signIn.first = startCheck(RESET_CODE);
  return current(call);
}

function tryFirst(call: Call) {
  const { client, signIn, account } = underWay(call);
  if (signIn.status !== 'needs_first_factor') throw new Refusal('verification_missing');
  if (field(call, 'strategy') === 'password') {
    tryPassword(account, field(call, 'password'));
    signIn.first = passedCheck('password');
    passFirst(call, client, signIn, account);
  } else {
    // A right code does not sign in yet: it opens resetPassword, which refuses a sign-in in
    // another status.
    signIn.first = enterCode(signIn.first, RESET_CODE, field(call, 'code'));
    signIn.status = 'needs_new_password';
  }
  return current(call);
}

function resetPassword(call: Call) {
  const { client, signIn, account } = underWay(call);
  if (signIn.status !== 'needs_new_password') throw new Refusal('verification_missing');
  const password = field(call, 'password');
  checkNewPassword(password, 'password');
  account.password = keepPassword(password);
  // Comes before passFirst, because complete starts a new session that would otherwise be revoked
  // with the others.
  if (field(call, 'sign_out_of_other_sessions') === 'true') revokeSessions(account.id);
  passFirst(call, client, signIn, account);
  return current(call);
}

function needSecondFactor(call: Call) {
  const found = underWay(call);
  const strategy = field(call, 'strategy');
  if (found.signIn.status !== 'needs_second_factor') throw new Refusal('verification_missing');
  // The strategies offered depend on the account, so a backup code is refused where e-mail is the
  // second factor.
  if (!secondFactors(found.account).some((factor) => factor.strategy === strategy)) throw new Refusal('strategy_for_user_invalid', 'code');
  return { ...found, strategy };
}

function sendSecondCode(call: Call) {
  const { signIn, strategy } = needSecondFactor(call);
  signIn.second = startCheck(strategy);
  return current(call);
}

function trySecond(call: Call) {
  const { client, signIn, account, strategy } = needSecondFactor(call);
  signIn.second = enterCode(signIn.second, strategy, field(call, 'code'));
  // Not passFirst, which would see the account's second factors and ask for one again.
  complete(call, client, signIn, account);
  return current(call);
}

export const signInRoutes: Routes = {
  'POST /client/sign_ins': create,
  'GET /client/sign_ins/:id': current,
  'POST /client/sign_ins/:id/prepare_first_factor': sendFirstCode,
  'POST /client/sign_ins/:id/attempt_first_factor': tryFirst,
  'POST /client/sign_ins/:id/reset_password': resetPassword,
  'POST /client/sign_ins/:id/prepare_second_factor': sendSecondCode,
  'POST /client/sign_ins/:id/attempt_second_factor': trySecond,
};
