/*
 * Sends a request below the mount path one of five ways: a preflight, the kit's files, the
 * provider's page, a picture, or an API call. An API call is read into a Call, checked for a
 * planned refusal, run through one table merged from the route modules, and answered as JSON with
 * the client's headers. A Refusal thrown in those steps after reading becomes a JSON error; other
 * errors go on to the caller of handleAuth.
 */
import type { IncomingMessage, ServerResponse } from 'node:http';
import { createRequire } from 'node:module';
import path from 'node:path';

import { HttpError, originOf, sendJson } from '../web/http';
import { staticFiles } from '../web/static-files';
import { API, clientHeaders, MOUNT, readCall } from './call';
import { environment } from './environment';
import { throwPlanned } from './planned-refusals';
import { serveProvider } from './provider';
import { Refusal } from './refusal';
import { router } from './router';
import { clientRoutes } from './routes/client';
import { confirmationRoutes } from './routes/confirmation';
import { connectionRoutes } from './routes/connections';
import { deviceRoutes } from './routes/devices';
import { emailRoutes } from './routes/emails';
import { passwordRoutes } from './routes/password';
import { phoneRoutes } from './routes/phones';
import { pictureRoutes, servePicture } from './routes/picture';
import { signInRoutes } from './routes/sign-in';
import { signUpRoutes } from './routes/sign-up';
import { twoStepRoutes } from './routes/two-step';
import { userRoutes } from './routes/user';
import { refusalJson } from './wire/user';

const PICTURES = `${MOUNT}/pictures/`;

/** The kit's own script and its parts, which a browser loads from here. */
const KIT = new RegExp(`^${MOUNT}/npm/@clerk/clerk-js@[^/]+/dist/`);
const kitFiles = staticFiles(path.dirname(createRequire(import.meta.url).resolve('@clerk/clerk-js')));

/**
 * Where two modules use the same key, the later spread wins. The router takes the first entry that
 * fits, so order also counts between a fixed part and a :part in the same place.
 */
const route = router({
  'GET /environment': () => environment,
  'PATCH /environment': () => environment,
  ...clientRoutes,
  ...signInRoutes,
  ...signUpRoutes,
  ...confirmationRoutes,
  ...userRoutes,
  ...pictureRoutes,
  ...emailRoutes,
  ...phoneRoutes,
  ...passwordRoutes,
  ...twoStepRoutes,
  ...connectionRoutes,
  ...deviceRoutes,
});

/** Answers everything below /auth/ as the sign-in service does. */
export async function handleAuth(request: IncomingMessage, response: ServerResponse): Promise<void> {
  const url = new URL(request.url ?? '/', originOf(request));
  // Has to come before the branches, since headers can't be added once an answer is sent.
  allowOtherPorts(request, response);
  // A preflight is answered before the path is looked at, so even an unknown path gives 204.
  if (request.method === 'OPTIONS') response.writeHead(204).end();
  else if (KIT.test(url.pathname)) await kitFiles(new URL(url.pathname.replace(KIT, '/'), url), request, response);
  else if (url.pathname.startsWith(`${MOUNT}/google/`)) await serveProvider(url, request, response);
  else if (url.pathname.startsWith(PICTURES)) servePicture(url.pathname.slice(PICTURES.length), response);
  else if (url.pathname.startsWith(API)) await answerCall(url, request, response);
  else throw new HttpError(404, `There is no ${url.pathname}.`);
}

async function answerCall(url: URL, request: IncomingMessage, response: ServerResponse): Promise<void> {
  const call = await readCall(request, url);
  response.setHeader('Cache-Control', 'no-store');
  try {
    // Inside the try, so that a planned refusal is written like a route's own, and before the
    // route, so that a refused step changes nothing there.
    throwPlanned(call);
    if (call.client && call.method !== 'GET') call.client.updatedAt = Date.now();
    const body = route(call);
    // Read after the route has run, so that the headers fit the client as the route left it.
    for (const [name, value] of Object.entries(clientHeaders(call))) response.setHeader(name, value);
    sendJson(response, body);
  } catch (error) {
    if (!(error instanceof Refusal)) throw error;
    // In seconds, and as long as the window in which passwords.ts counts wrong tries, so those
    // counted now have dropped out by then.
    if (error.status === 429) response.setHeader('Retry-After', '60');
    response.writeHead(error.status, { 'Content-Type': 'application/json' }).end(JSON.stringify({ errors: [refusalJson(error)] }));
  }
}

/** Pages of this host on other ports may call with their cookies, and so may no one else. */
function allowOtherPorts({ headers }: IncomingMessage, response: ServerResponse): void {
  // Set before the early return, because a cache must keep answers apart by origin even where none
  // is allowed.
  response.setHeader('Vary', 'Origin');
  if (!headers.origin || !URL.canParse(headers.origin) || new URL(headers.origin).hostname !== new URL(`http://${headers.host}`).hostname) return;
  // Browsers don't accept a wildcard together with credentials, so the origin itself is echoed.
  response.setHeader('Access-Control-Allow-Origin', headers.origin);
  response.setHeader('Access-Control-Allow-Credentials', 'true');
  response.setHeader('Access-Control-Allow-Headers', headers['access-control-request-headers'] ?? '');
  // A script on another origin can't read these two headers unless they are named here.
  response.setHeader('Access-Control-Expose-Headers', 'Authorization, Retry-After');
}
