/*
 * Tests the sign-in service over real HTTP, against one server that is started for the whole run
 * and reached with fetch. signIn makes a person, signs them in and keeps the session id and the
 * cookie; tokenOf trades these for a token. The token lifetime is state that outlasts a single
 * test, so it is put back after each one.
 */
import { afterAll, afterEach, beforeAll, expect, test } from 'vitest';

import { startService, type Service } from '../server';
import { PASSWORD, someone } from './testing';
import { setTokenLifetime, verifyToken } from './tokens';

let service: Service;
// Vitest runs a function returned from beforeAll as clean-up, so void keeps the hook from
// returning anything.
beforeAll(async () => void (service = await startService({ port: 0 })));
afterAll(() => service.close());
afterEach(() => setTokenLifetime());

const post = (path: string, form: Record<string, string> = {}, headers: Record<string, string> = {}) =>
  fetch(`${service.url}/auth/v1${path}`, { method: 'POST', body: new URLSearchParams(form), headers });

/** Signs in as a browser does, and gives what it then sends along. */
async function signIn() {
  const { email, account } = someone();
  const answer = await post('/client/sign_ins', { identifier: email, password: PASSWORD });
  const { response } = (await answer.json()) as { response: { created_session_id: string } };
  return { account, session: response.created_session_id, setCookie: answer.headers.get('set-cookie') ?? '' };
}

async function tokenOf({ session, setCookie }: Awaited<ReturnType<typeof signIn>>, template = '') {
  // Set-Cookie adds attributes after the first semicolon that a Cookie header doesn't carry, so
  // just the name and value go back.
  const answer = await post(`/client/sessions/${session}/tokens${template}`, {}, { cookie: setCookie.split(';')[0] ?? '' });
  return ((await answer.json()) as { jwt: string }).jwt;
}

test('a browser is known by a cookie that its scripts and other sites cannot use', async () => {
  const { session, setCookie } = await signIn();
  expect(setCookie).toMatch(/^__client=[\w-]{43}; Path=\/auth; HttpOnly; SameSite=Lax/);
  expect((await post(`/client/sessions/${session}/tokens`)).status).toBe(401);
});

test('the backend takes the tokens that are made for it, as long as they last', async () => {
  const person = await signIn();
  const token = await tokenOf(person, '/convex');
  expect(verifyToken(token)).toEqual({ userId: person.account.id, sessionId: person.session });
  // Two tokens of one session must differ, even when asked for right after one another.
  expect(await tokenOf(person, '/convex')).not.toBe(token);
  const [header = '', payload = '', signature = ''] = token.split('.');
  // Swaps the subject but keeps the old signature, so that the two no longer match.
  const forged = Buffer.from(JSON.stringify({ ...JSON.parse(Buffer.from(payload, 'base64url').toString()), sub: 'user_demo' })).toString('base64url');
  // In turn: a token made without the template, the forged one, one with its signature cut off, an
  // empty string, and three parts without meaning. Each must give null and not throw.
  for (const bad of [await tokenOf(person), `${header}.${forged}.${signature}`, `${header}.${payload}.`, '', 'a.b.c']) expect(verifyToken(bad)).toBeNull();
  // With no lifetime a new token is over as soon as it is made, so the test needn't wait.
  setTokenLifetime(0);
  expect(verifyToken(await tokenOf(person, '/convex'))).toBeNull();
});

// The same host on another port gets its origin echoed. Another host gets no header, and neither
// does the origin "null", which doesn't parse as a URL.
test.each([
  ['http://127.0.0.1:8081', 'http://127.0.0.1:8081'],
  ['http://evil.example', null],
  ['null', null],
])('a page of %s may call with its cookies: %s', async (origin, allowed) => {
  const answer = await fetch(`${service.url}/auth/v1/client`, { method: 'OPTIONS', headers: { origin, 'access-control-request-headers': 'x-mobile' } });
  expect([answer.status, answer.headers.get('access-control-allow-origin')]).toEqual([204, allowed]);
});

// The encoded slash in the second path keeps fetch from folding the ".." away, so the server
// itself has to answer it with 404.
test.each([
  ['/auth/npm/@clerk/clerk-js@6/dist/clerk.browser.js', 200],
  ['/auth/npm/@clerk/clerk-js@6/dist/..%2fpackage.json', 404],
  ['/auth/v1/environment', 200],
  ['/auth/v1/', 200],
  ['/auth/v1/nothing', 404],
])('%s answers %d', async (path, status) => {
  expect((await fetch(service.url + path)).status).toBe(status);
});
