/*
 * Adds outside accounts to a person's account and removes them. connect answers at once with an
 * unverified connection and the address of the provider's page; the outcome comes later, when
 * provider.ts runs the callback. The callback and the stored connection share one check object, so
 * changing it in place is what updates the account.
 */
import { accountByConnection, accountByEmail, noteChange, type Connection } from '../accounts';
import { answer, deleted, field, type Call } from '../call';
import { provenAccount } from '../caller';
import { refuse, startCheck, type Check } from '../codes';
import { newId } from '../ids';
import { askProvider } from '../provider';
import { Refusal } from '../refusal';
import type { Routes } from '../router';
import { connectionJson } from '../wire/user';

function connect(call: Call) {
  const account = provenAccount(call);
  const strategy = field(call, 'strategy');
  if (strategy !== 'oauth_google') throw new Refusal('strategy_for_user_invalid', 'strategy');
  const check: Check = startCheck(strategy);
  const connection: Connection = { id: newId('eac'), strategy, email: '', check };
  check.page = askProvider(call.base, field(call, 'redirect_url'), (email) => {
    noteChange(account);
    if (email === null) return refuse(check, 'oauth_access_denied');
    // Looked up when the answer comes, since another account may have taken the address while the
    // page was open. No owner, or this same account, lets the connection pass.
    const owner = accountByConnection(strategy, email) ?? accountByEmail(email);
    if (owner && owner !== account) return refuse(check, 'external_account_exists');
    check.status = 'verified';
    connection.email = email;
  });
  // Stored before the outcome is known, with its email still empty. A refusal marks the check and
  // leaves the connection in the list.
  account.connections.push(connection);
  return answer(call, connectionJson(connection));
}

function disconnect(call: Call) {
  const account = provenAccount(call);
  const id = call.params.id ?? '';
  // An id that fits no connection leaves the list as it was and gets the same answer.
  account.connections = account.connections.filter((connection) => connection.id !== id);
  return deleted(call, 'external_account', id);
}

export const connectionRoutes: Routes = { 'POST /me/external_accounts': connect, 'DELETE /me/external_accounts/:id': disconnect };
