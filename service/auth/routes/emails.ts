/*
 * Adds, reads, proves and removes the e-mail addresses of the signed-in account. A new address
 * starts without a check; sendCode puts one on it and tryCode replaces that with the outcome of
 * the entered code. The handlers for one address find it through named, so they reach the caller's
 * own addresses alone.
 */
import { accountByEmail, type EmailAddress } from '../accounts';
import { answer, deleted, emailField, field, type Call } from '../call';
import { currentAccount, provenAccount } from '../caller';
import { enterCode, startCheck } from '../codes';
import { newId } from '../ids';
import { Refusal } from '../refusal';
import type { Routes } from '../router';
import { emailJson } from '../wire/user';

function add(call: Call) {
  const account = provenAccount(call);
  const address = emailField(call, 'email_address');
  const isOwn = account.emails.some((email) => email.address.toLowerCase() === address.toLowerCase());
  if (isOwn || accountByEmail(address)) throw new Refusal('form_identifier_exists', 'email_address');
  const email: EmailAddress = { id: newId('idn'), address, check: null };
  account.emails.push(email);
  return answer(call, emailJson(email));
}

function named(call: Call): EmailAddress {
  const email = currentAccount(call).emails.find(({ id }) => id === call.params.id);
  if (!email) throw new Refusal('resource_not_found');
  return email;
}

function sendCode(call: Call) {
  const email = named(call);
  email.check = startCheck('email_code');
  return answer(call, emailJson(email));
}

function tryCode(call: Call) {
  const email = named(call);
  // Held apart until the address is known to be still free, so that a clash does not store the
  // result on the address.
  const check = enterCode(email.check, 'email_code', field(call, 'code'));
  // Someone else may have proven it theirs while the code was on its way.
  if (accountByEmail(email.address)) throw new Refusal('form_identifier_exists', 'email_address');
  email.check = check;
  return answer(call, emailJson(email));
}

function remove(call: Call) {
  const account = provenAccount(call);
  const { id } = named(call);
  // Keeps primaryEmailId pointing at an address that is still in the list; another must be made
  // primary first.
  if (id === account.primaryEmailId) throw new Refusal('not_allowed_access');
  account.emails = account.emails.filter((email) => email.id !== id);
  return deleted(call, 'email_address', id);
}

export const emailRoutes: Routes = {
  'POST /me/email_addresses': add,
  'GET /me/email_addresses/:id': (call) => answer(call, emailJson(named(call))),
  'POST /me/email_addresses/:id/prepare_verification': sendCode,
  'POST /me/email_addresses/:id/attempt_verification': tryCode,
  'DELETE /me/email_addresses/:id': remove,
};
