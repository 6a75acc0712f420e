/*
 * Keeps the phone numbers of the signed-in account: adding, proving by a sent code, reserving for
 * the second factor and removing. A number is stored stripped of its punctuation, and starts
 * unproven and not reserved. Handlers for one number look it up through named, among the caller's
 * own.
 */
import type { PhoneNumber } from '../accounts';
import { answer, deleted, field, type Call } from '../call';
import { currentAccount, provenAccount } from '../caller';
import { enterCode, startCheck } from '../codes';
import { newId } from '../ids';
import { Refusal } from '../refusal';
import type { Routes } from '../router';
import { phoneJson } from '../wire/user';

const NUMBER = /^\+\d{7,15}$/;

function add(call: Call) {
  const account = provenAccount(call);
  // Stripped before the test and the comparison, so +1 (555) 010-0042 becomes +15550100042 and
  // clashes with the same number typed without spaces.
  const number = field(call, 'phone_number').replace(/[\s()-]/g, '');
  if (!NUMBER.test(number)) throw new Refusal('form_param_format_invalid', 'phone_number');
  if (account.phones.some((phone) => phone.number === number)) throw new Refusal('form_identifier_exists', 'phone_number');
  const phone: PhoneNumber = { id: newId('idn'), number, check: null, isSecondFactor: false };
  account.phones.push(phone);
  return answer(call, phoneJson(phone));
}

function named(call: Call): PhoneNumber {
  const phone = currentAccount(call).phones.find(({ id }) => id === call.params.id);
  if (!phone) throw new Refusal('resource_not_found');
  return phone;
}

function sendCode(call: Call) {
  const phone = named(call);
  phone.check = startCheck('phone_code');
  return answer(call, phoneJson(phone));
}

function tryCode(call: Call) {
  const phone = named(call);
  // A refused code throws before the assignment, so it does not replace the check.
  phone.check = enterCode(phone.check, 'phone_code', field(call, 'code'));
  return answer(call, phoneJson(phone));
}

function update(call: Call) {
  // Called for its guard alone; the phone itself comes from named.
  provenAccount(call);
  const phone = named(call);
  // A missing field leaves the flag as it is, while a value other than true clears it.
  if (call.form.has('reserved_for_second_factor')) phone.isSecondFactor = field(call, 'reserved_for_second_factor') === 'true';
  return answer(call, phoneJson(phone));
}

function remove(call: Call) {
  const account = provenAccount(call);
  const { id } = named(call);
  account.phones = account.phones.filter((phone) => phone.id !== id);
  return deleted(call, 'phone_number', id);
}

export const phoneRoutes: Routes = {
  'POST /me/phone_numbers': add,
  'GET /me/phone_numbers/:id': (call) => answer(call, phoneJson(named(call))),
  'POST /me/phone_numbers/:id/prepare_verification': sendCode,
  'POST /me/phone_numbers/:id/attempt_verification': tryCode,
  'PATCH /me/phone_numbers/:id': update,
  'DELETE /me/phone_numbers/:id': remove,
};
