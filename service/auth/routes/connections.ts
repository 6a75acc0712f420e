import { accountByConnection, accountByEmail, type Connection } from '../accounts';
import { answer, deleted, field, provenAccount, type Call } from '../call';
import { passedCheck, startCheck, type Check } from '../codes';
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
    const owner = email === null ? undefined : (accountByConnection(strategy, email) ?? accountByEmail(email));
    const isFree = owner === undefined || owner === account;
    if (email !== null && isFree) Object.assign(connection, { email, check: passedCheck(strategy) });
    else connection.check = { ...startCheck(strategy), status: 'failed', refusal: new Refusal(email === null ? 'oauth_access_denied' : 'external_account_exists') };
    account.updatedAt = Date.now();
  });
  account.connections.push(connection);
  return answer(call, connectionJson(connection));
}

function disconnect(call: Call) {
  const account = provenAccount(call);
  const id = call.params.id ?? '';
  account.connections = account.connections.filter((connection) => connection.id !== id);
  return deleted(call, 'external_account', id);
}

export const connectionRoutes: Routes = { 'POST /me/external_accounts': connect, 'DELETE /me/external_accounts/:id': disconnect };
