/*
 * Sets a new password for the signed-in account, first asking for the current one where there is
 * one, and can end the account's other sessions.
 */
import { answer, field, type Call } from '../call';
import { currentSession, provenAccount } from '../caller';
import { checkNewPassword, enterPassword, keepPassword } from '../passwords';
import type { Routes } from '../router';
import { revokeSessions } from '../sessions';
import { userJson } from '../wire/user';

function change(call: Call) {
  const account = provenAccount(call);
  // An account made through an outside provider starts with no password, so there is nothing to
  // compare.
  if (account.password) enterPassword(account, field(call, 'current_password'), 'form_password_validation_failed', 'current_password');
  const password = field(call, 'new_password');
  checkNewPassword(password, 'new_password');
  account.password = keepPassword(password);
  // The calling session is spared, so the person stays signed in here.
  if (field(call, 'sign_out_of_other_sessions') === 'true') revokeSessions(account.id, currentSession(call).id);
  return answer(call, userJson(account, call.base));
}

export const passwordRoutes: Routes = { 'POST /me/change_password': change };
