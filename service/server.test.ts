import fs from 'node:fs/promises';
import http from 'node:http';
import type { AddressInfo } from 'node:net';
import os from 'node:os';
import path from 'node:path';

import { ConvexClient } from 'convex/browser';
import { makeFunctionReference } from 'convex/server';
import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest';
import { WebSocket, WebSocketServer } from 'ws';

import { accountByEmail } from './auth/accounts';
import { startSession } from './auth/sessions';
import { sessionToken } from './auth/tokens';
import { startService, type Service, type ServiceOptions } from './server';

const HASH = '0123456789abcdef0123456789abcdef';

let folder: string;
beforeAll(async () => {
  folder = await fs.mkdtemp(path.join(os.tmpdir(), 'korvu-'));
  await fs.mkdir(path.join(folder, 'app/assets'), { recursive: true });
  await fs.writeFile(path.join(folder, 'secret.txt'), 'secret');
  await fs.writeFile(path.join(folder, 'app/index.html'), '<title>Korvu</title>');
  await fs.writeFile(path.join(folder, `app/assets/entry-${HASH}.js`), 'let a = 1;\n'.repeat(500));
  await fs.writeFile(path.join(folder, 'app/assets/a b.png'), 'png');
});
afterAll(() => fs.rm(folder, { recursive: true }));

let service: Service;
const start = async (options: Partial<ServiceOptions> = {}) => (service = await startService({ port: 0, ...options }));
afterEach(() => service.close());

/** One request as it is written, without the tidying that `fetch` does to addresses and headers. */
const get = (address: string, headers: http.OutgoingHttpHeaders = {}, method = 'GET', body = '') =>
  new Promise<{ status?: number; headers: http.IncomingHttpHeaders; body: string }>((resolve, reject) => {
    const request = http.request({ port: service.port, path: address, method, headers }, (response) => {
      let text = '';
      response.on('data', (chunk) => (text += chunk));
      response.on('end', () => resolve({ status: response.statusCode, headers: response.headers, body: text }));
    });
    request.on('error', reject).end(body);
  });

/** The backend's client, signed in. */
function connect(email: string) {
  const account = accountByEmail(email);
  const client = new ConvexClient(service.url, { webSocketConstructor: WebSocket as never, logger: false });
  client.setAuth(async () => account && sessionToken(startSession(account, 'test'), service.url, 'convex'));
  return client;
}

test('an exported app is served: every screen is its page, files keep their types, hashed ones are kept', async () => {
  await start({ staticDir: path.join(folder, 'app') });
  const page = expect.objectContaining({ status: 200, body: '<title>Korvu</title>', headers: expect.objectContaining({ 'content-type': 'text/html; charset=utf-8', 'cache-control': 'no-cache', 'content-security-policy': "frame-ancestors 'self'" }) });
  for (const address of ['/', '/settings/about', '/../secret.txt', '/%2e%2e%2fsecret.txt', '/assets']) expect(await get(address, { Accept: 'text/html' })).toEqual(page);
  expect(await get('/assets/a%20b.png')).toMatchObject({ status: 200, body: 'png', headers: { 'content-type': 'image/png' } });
  expect(await get('/assets/gone.js')).toMatchObject({ status: 404 });
  expect(await get('/%')).toMatchObject({ status: 400 });

  const script = await fetch(`${service.url}/assets/entry-${HASH}.js`, { headers: { 'Accept-Encoding': 'gzip, br' } });
  expect(await script.text()).toBe('let a = 1;\n'.repeat(500));
  expect(Object.fromEntries(script.headers)).toMatchObject({ 'content-encoding': 'br', 'content-type': 'text/javascript; charset=utf-8', 'cache-control': expect.stringContaining('immutable') });
  expect((await get(`/assets/entry-${HASH}.js`)).body).toHaveLength(5500);
});

test('sites have icons of their own, and some have none', async () => {
  await start({ staticDir: path.join(folder, 'app') });
  const [one, other] = [await get('/ip3/en.wikipedia.org.ico'), await get('/ip3/m%C3%BCnchen.de.ico')];
  expect(one).toMatchObject({ status: 200, headers: { 'content-type': 'image/svg+xml' } });
  expect(other.body).not.toBe(one.body);
  expect(await get('/ip3/example.com.ico')).toMatchObject({ status: 404 });
});

test('what the service doesn’t answer itself goes to the bundler, web sockets too', async () => {
  const bundler = http.createServer((request, response) => {
    request.pipe(response.writeHead(201, { 'X-Path': request.url, 'X-Host': request.headers.host }));
  });
  new WebSocketServer({ server: bundler }).on('connection', (socket, { url }) => socket.on('message', (data) => socket.send(`${url} ${data}`)));
  await new Promise<void>((resolve) => bundler.listen(0, '127.0.0.1', resolve));
  await start({ proxyTo: `http://127.0.0.1:${(bundler.address() as AddressInfo).port}` });

  expect(await get('/entry.bundle?platform=web', {}, 'POST', 'body')).toMatchObject({
    status: 201,
    body: 'body',
    headers: { 'x-path': '/entry.bundle?platform=web', 'x-host': `localhost:${service.port}` },
  });
  const socket = new WebSocket(`ws://127.0.0.1:${service.port}/hot`);
  socket.on('open', () => socket.send('update'));
  expect(await new Promise((resolve) => socket.on('message', (data) => resolve(String(data))))).toBe('/hot update');
  socket.close();

  bundler.closeAllConnections();
  await new Promise((resolve) => bundler.close(resolve));
  expect(await get('/')).toMatchObject({ status: 503, headers: { refresh: '1' } });
});

test('the switches answer this machine only, and say what is wrong', async () => {
  await start();
  const turn = (name: string, body: string, headers = {}) => get(`/service/${name}`, headers, 'POST', body);
  expect(await turn('delay', '{"ms":0}')).toMatchObject({ status: 200 });
  expect(await turn('delay', '{"ms":0}', { Origin: 'http://evil.example' })).toMatchObject({ status: 403 });
  expect(await turn('delay', '{"ms":0}', { Host: 'evil.example' })).toMatchObject({ status: 403 });
  expect(await turn('delay', '{"milliseconds":0}')).toMatchObject({ status: 400, body: expect.stringContaining('extra field `milliseconds`') });
  expect(await turn('delay', '{')).toMatchObject({ status: 400 });
  expect(await turn('delay', '{"ms":0,"account":"nobody@example.com"}')).toMatchObject({ status: 400 });
  expect(await turn('nothing', '')).toMatchObject({ status: 404, body: expect.stringContaining('delay') });
});

test('a ticket for a linked computer shows how its projects look, and one that is offline has none', async () => {
  await start();
  const client = connect('demo@example.com');
  const ticketFor = (deviceId: string) => client.mutation(makeFunctionReference<'mutation'>('codeLine:ticket'), { deviceId }) as Promise<{ url: string; ticket: string }>;
  const { url, ticket } = await ticketFor('studio');
  expect(url).toBe(`ws://127.0.0.1:${service.port}/code`);
  const look = (projectId: string, pass = ticket) => get('/code/project-icon', { 'Korvu-Ticket': pass }, 'POST', JSON.stringify({ projectId }));
  expect(JSON.parse((await look('garden')).body)).toEqual({ name: 'Kitchen garden', face: { kind: 'emoji', emoji: '🌱' } });
  expect((await look('nothing')).status).toBe(404);
  expect((await look('garden', `${ticket}x`)).status).toBe(401);
  const filesAt = async (links: string[], pass = ticket) => JSON.parse((await get('/code/files', {}, 'POST', JSON.stringify({ ticket: pass, links }))).body) as unknown;
  const config = '/Users/ana/projects/open-workshop/config/default.json';
  expect(await filesAt([config, '/etc/passwd'])).toEqual({ ok: true, files: [{ type: 'text/plain', data: btoa('{ "port": 8080 }\n') }, null] });
  expect(await filesAt([config], `${ticket}x`)).toEqual({ ok: false, reason: 'ticket' });
  await expect(ticketFor('travel')).rejects.toMatchObject({ data: 'Travel laptop is offline.' });
  await client.close();
});

test('lines end when their computer is turned off or unlinked, and its ticket is worth nothing from then on', async () => {
  await start();
  const client = connect('demo@example.com');
  const call = (name: string) => client.mutation(makeFunctionReference<'mutation'>(name), { deviceId: 'studio' }) as Promise<{ url: string; ticket: string }>;
  const turn = (online: boolean) =>
    get('/service/run', {}, 'POST', JSON.stringify({ account: 'demo@example.com', call: 'devices.stand', args: { deviceId: 'studio', fields: { online } } }));
  const { url, ticket } = await call('codeLine:ticket');
  const open = async (): Promise<{ closed: Promise<unknown> }> => {
    const socket = new WebSocket(`${url}?ticket=${ticket}`);
    const closed = new Promise((resolve) => socket.on('close', resolve));
    await new Promise((resolve) => socket.on('open', resolve));
    return { closed };
  };
  const first = await open();
  await turn(false);
  expect(await first.closed).toBe(4404);
  expect(await (await open()).closed).toBe(4404);
  await turn(true);
  const second = await open();
  await call('devices:unlink');
  expect(await second.closed).toBe(4401);
  expect(await (await open()).closed).toBe(4401);
  expect((await get('/code/project-icon', { 'Korvu-Ticket': ticket }, 'POST', '{"projectId":"garden"}')).status).toBe(401);
  await client.close();
});

test('whoever has the link of a thread can read it, until it is deleted', async () => {
  await start();
  const client = connect('demo@example.com');
  const call = (name: string, args: object) => client.mutation(makeFunctionReference<'mutation'>(name), args) as Promise<{ threadId: string; shareId: string }>;
  const { threadId } = await call('messages:sendUserMessage', { content: 'echo <b>Pier</b>', options: { model: 'Auto', search: true, thinking: false } });
  const { shareId } = await call('threads:shareThread', { threadId });
  const shown = { status: 200, body: expect.stringContaining('<pre>— echo &lt;b>Pier&lt;/b>'), headers: { 'content-security-policy': 'sandbox allow-scripts' } };
  expect(await get(`/share/${shareId}`)).toMatchObject(shown);
  await call('threads:deleteThread', { threadId });
  expect(await get(`/share/${shareId}`)).toMatchObject({ status: 404 });
  await client.close();
});

test('an account’s own switches, reached by its e-mail address, leave the others alone', async () => {
  await start();
  const turn = async (name: string, body: object) => {
    const { status, body: said } = await get(`/service/${name}`, {}, 'POST', JSON.stringify(body));
    if (status !== 200) throw new Error(said);
    return JSON.parse(said) as unknown;
  };
  const emails = ['ana@example.com', 'ben@example.com'];
  for (const email of emails) await turn('join', { email, password: 'korvu-demo-1' });
  const people = emails.map((email) => ({ email, titles: [] as string[][], client: connect(email) }));
  for (const { email, titles, client } of people) {
    client.onUpdate(makeFunctionReference<'query'>('threads:listForCurrentUser'), {}, (threads: { title: string }[]) => titles.push(threads.map(({ title }) => title)));
    await turn('run', { account: email, call: 'threads.seed', args: { title: `Of ${email}`, turns: 2 } });
    await vi.waitFor(() => expect(titles.at(-1)).toEqual([`Of ${email}`]));
  }
  await expect(turn('join', { email: 'ana@example.com', password: 'korvu-demo-1' })).rejects.toThrow();
  await turn('cut', {});
  await turn('reset', { account: 'ana@example.com' });
  const [ana, ben] = people;
  await vi.waitFor(() => expect(ana?.titles.at(-1)).toEqual([]));
  expect(ben?.titles.at(-1)).toEqual(['Of ben@example.com']);
  for (const { client } of people) await client.close();
});
