import { noteChange, type Account } from './accounts';
import type { Call } from './call';
import { liveSessions, newClient, type Client } from './clients';
import { Refusal } from './refusal';
import type { Session } from './sessions';

/** The client of a sign-in or sign-up that begins. One person at a time is signed in on a device. */
export function beginningClient(call: Call): Client {
  const client = (call.client ??= newClient());
  if (liveSessions(client).length) throw new Refusal('session_exists');
  return client;
}

export function currentSession({ client, params, sessionId }: Call): Session {
  const id = params.session ?? sessionId;
  const session = client && liveSessions(client).find((it) => it.id === id);
  if (!session) throw new Refusal('signed_out');
  return session;
}

/** How long someone who has proved who they are may make changes that matter. */
const PROOF_LIFETIME = 10 * 60_000;

/** The account of the person who calls, for a change that matters. */
export function provenAccount(call: Call): Account {
  if (Date.now() - currentSession(call).provedAt > PROOF_LIFETIME) throw new Refusal('session_reverification_required');
  return currentAccount(call);
}

/** The account of the person who calls. */
export function currentAccount(call: Call): Account {
  const { account } = currentSession(call);
  if (call.method !== 'GET') noteChange(account);
  return account;
}
