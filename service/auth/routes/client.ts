import { answer, type Call } from '../call';
import { currentSession } from '../caller';
import { liveSessions } from '../clients';
import { Refusal } from '../refusal';
import type { Routes } from '../router';
import { endSession } from '../sessions';
import { sessionToken } from '../tokens';
import { clientJson, sessionJson } from '../wire/client';

const read = (call: Call) => answer(call, call.client && clientJson(call.client, call.base));

function signOut(call: Call) {
  if (call.client) {
    for (const { id } of liveSessions(call.client)) endSession(id);
    Object.assign(call.client, { sessionIds: [], signIn: null, signUp: null });
  }
  return read(call);
}

function touch(call: Call) {
  const session = currentSession(call);
  session.lastActiveAt = Date.now();
  // The app has taken the session up, so that the attempt that led to it is over.
  if (call.client) call.client.signIn = call.client.signUp = null;
  return answer(call, sessionJson(session, call.base));
}

function end(call: Call) {
  const session = currentSession(call);
  endSession(session.id);
  return answer(call, { ...sessionJson(session, call.base), status: 'ended' });
}

/** Tokens go out bare. */
function token(call: Call) {
  const { template } = call.params;
  if (template !== undefined && template !== 'convex') throw new Refusal('resource_not_found');
  return { object: 'token', jwt: sessionToken(currentSession(call), call.base, template) };
}

export const clientRoutes: Routes = {
  // An app in the foreground asks this now and then, to learn whether it is too old.
  'GET /': () => ({}),
  'GET /client': read,
  'DELETE /client': signOut,
  'DELETE /client/sessions': signOut,
  'POST /client/sessions/:session/touch': touch,
  'POST /client/sessions/:session/end': end,
  'POST /client/sessions/:session/remove': end,
  'POST /client/sessions/:session/tokens': token,
  'POST /client/sessions/:session/tokens/:template': token,
};
