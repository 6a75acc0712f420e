/*
 * Creates accounts for new people, in one of two ways. With an address and password, create stores
 * a pending sign-up on the client, sendCode and tryCode prove the address, and complete then makes
 * the account and its session. With transfer set, fromProvider goes through complete at once,
 * because the provider has already vouched for the address. No account exists before complete
 * runs.
 */
import { accountByEmail, createAccount } from '../accounts';
import { answer, emailField, field, type Call } from '../call';
import { beginningClient } from '../caller';
import type { Client, SignUp } from '../clients';
import { enterCode, passedCheck, startCheck } from '../codes';
import { newId } from '../ids';
import { checkNewPassword, keepPassword } from '../passwords';
import { Refusal } from '../refusal';
import type { Routes } from '../router';
import { startSession } from '../sessions';
import { signUpJson } from '../wire/client';

function create(call: Call) {
  const client = beginningClient(call);
  if (field(call, 'transfer') === 'true') return answer(call, signUpJson(fromProvider(call, client)));
  const email = emailField(call, 'email_address');
  if (accountByEmail(email)) throw new Refusal('form_identifier_exists', 'email_address');
  const password = field(call, 'password');
  checkNewPassword(password, 'password');
  // Replaces an earlier sign-up of this client; check stays null until sendCode.
  client.signUp = { id: newId('sua'), email, password: keepPassword(password), check: null, created: null };
  return answer(call, signUpJson(client.signUp));
}

/** Goes on from a sign-in with an outside provider whose person has no account here yet. */
function fromProvider(call: Call, client: Client): SignUp {
  const { first, identifier: email } = client.signIn ?? {};
  // Needs the transferable check that the sign-in callback left behind when it found no account.
  if (first?.status !== 'transferable' || !email) throw new Refusal('external_account_not_found');
  const signUp: SignUp = { id: newId('sua'), email, password: null, check: passedCheck(first.strategy), created: null };
  const account = complete(call, client, signUp);
  account.connections.push({ id: newId('eac'), strategy: first.strategy, email, check: passedCheck(first.strategy) });
  // Dropped so that the same provider answer cannot be transferred a second time.
  client.signIn = null;
  return (client.signUp = signUp);
}

function complete(call: Call, client: Client, signUp: SignUp) {
  const account = createAccount({ email: signUp.email });
  // Set here and not through createAccount, since signUp.password has been through keepPassword
  // already; it is null after a transfer.
  account.password = signUp.password;
  const session = startSession(account, call.userAgent);
  client.sessionIds.push(session.id);
  signUp.created = { userId: account.id, sessionId: session.id };
  return account;
}

function underWay({ client, params }: Call) {
  const signUp = client?.signUp;
  if (!client || !signUp || signUp.id !== params.id) throw new Refusal('resource_not_found');
  return { client, signUp };
}

function sendCode(call: Call) {
  const { signUp } = underWay(call);
  signUp.check = startCheck('email_code');
  return answer(call, signUpJson(signUp));
}

function tryCode(call: Call) {
  const { client, signUp } = underWay(call);
  // A wrong code throws, so complete is not reached and no account is made.
  signUp.check = enterCode(signUp.check, 'email_code', field(call, 'code'));
  complete(call, client, signUp);
  return answer(call, signUpJson(signUp));
}

export const signUpRoutes: Routes = {
  'POST /client/sign_ups': create,
  'GET /client/sign_ups/:id': (call) => answer(call, signUpJson(underWay(call).signUp)),
  'POST /client/sign_ups/:id/prepare_verification': sendCode,
  'POST /client/sign_ups/:id/attempt_verification': tryCode,
};
