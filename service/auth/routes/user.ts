/*
 * Reads, changes and deletes the signed-in account. A change of primary address goes through
 * provenAccount and needs a verified address; a change of names needs neither.
 */
import { deleteAccount, isVerified } from '../accounts';
import { answer, deleted, field, type Call } from '../call';
import { currentAccount, provenAccount } from '../caller';
import { Refusal } from '../refusal';
import type { Routes } from '../router';
import { revokeSessions } from '../sessions';
import { userJson } from '../wire/user';

const read = (call: Call) => answer(call, userJson(currentAccount(call), call.base));

function update(call: Call) {
  const account = currentAccount(call);
  const { form } = call;
  const primary = form.get('primary_email_address_id');
  // Handled before the names, so a refusal here leaves them unchanged.
  if (primary !== null) {
    provenAccount(call);
    if (!account.emails.some((email) => email.id === primary && isVerified(email))) throw new Refusal('resource_not_found');
    account.primaryEmailId = primary;
  }
  // An absent field keeps the name, an empty one clears it to null.
  if (form.has('first_name')) account.firstName = field(call, 'first_name') || null;
  if (form.has('last_name')) account.lastName = field(call, 'last_name') || null;
  return read(call);
}

function remove(call: Call) {
  const { id } = provenAccount(call);
  // Sessions hold the account object themselves, so they have to be ended along with it.
  revokeSessions(id);
  deleteAccount(id);
  return deleted(call, 'user', id);
}

export const userRoutes: Routes = { 'GET /me': read, 'PATCH /me': update, 'DELETE /me': remove };
