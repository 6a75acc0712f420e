import http, { type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { setTimeout } from 'node:timers/promises';

import { WebSocketServer } from 'ws';

import { accountByEmail } from './auth/accounts';
import { handleAuth } from './auth/handler';
import { verifyToken } from './auth/tokens';
import { Backend } from './backend/backend';
import { SyncServer } from './backend/sync-server';
import { functions } from './functions';
import { HttpError, originOf, sendText } from './web/http';
import { LOCKED_STREAM, serveLockedStream } from './web/locked-stream';
import { serveMakerPage } from './web/maker-page';
import { sendEndPage, sendSupportPage } from './web/page';
import { serveProviderPage } from './web/provider-page';
import { proxyTo } from './web/proxy';
import { Relay, RELAY } from './web/relay';
import { serveSharedThing, SHARED } from './web/shared-things';
import { serveSignInPage } from './web/sign-in-page';
import { serveSiteIcon } from './web/site-icons';
import { staticFiles } from './web/static-files';
import { serveStoredFiles } from './web/stored-files';
import { switchRoutes } from './web/switch-routes';

export type ServiceOptions = {
  /** 0 takes any free port. */
  port: number;
  host?: string;
  /** The folder of a web export, or the address of the bundler that serves the app. */
  staticDir?: string;
  proxyTo?: string;
};

export type Service = { port: number; url: string; close: () => Promise<void> };

const SYNC = /^\/api\/[^/]+\/sync$/;
const TO_COMPUTER = /^\/code\/?(\?|$)/;

/** Starts everything that the app needs around it, on one port. */
export async function startService(options: ServiceOptions): Promise<Service> {
  const backend = new Backend(functions);
  const sync = new SyncServer(backend, verifyToken);
  const sockets = new WebSocketServer({ noServer: true });
  const relay = new Relay(backend);
  const switches = switchRoutes(backend, sync, relay);
  const files = options.staticDir === undefined ? undefined : staticFiles(options.staticDir);
  const bundler = options.proxyTo === undefined ? undefined : proxyTo(options.proxyTo);

  async function answer(request: IncomingMessage, response: ServerResponse): Promise<void> {
    const url = new URL(request.url ?? '/', originOf(request));
    if (url.pathname.startsWith('/api/storage/')) return serveStoredFiles(backend, url, request, response);
    if (url.pathname.startsWith('/auth/')) {
      if (url.pathname.startsWith('/auth/v1/')) await setTimeout(backend.switches.delay(undefined));
      return handleAuth(request, response);
    }
    if (url.pathname.startsWith(`${RELAY}/`)) return relay.serve(url, request, response);
    if (url.pathname === LOCKED_STREAM) return serveLockedStream(backend, request, response);
    if (url.pathname.startsWith('/ip3/')) return serveSiteIcon(url, response);
    if (url.pathname.startsWith('/provider/')) return serveProviderPage(backend, url, request, response);
    if (url.pathname.startsWith('/sign-in-page/')) return serveSignInPage(backend, url, request, response);
    if (url.pathname.startsWith('/maker/')) return serveMakerPage(backend, url, request, response);
    if (url.pathname.startsWith('/settings/') && url.searchParams.get('billing') === 'updated') return sendEndPage(response);
    if (SHARED.test(url.pathname)) return serveSharedThing(backend, url, response);
    if (url.pathname === '/support') return sendSupportPage(response);
    if (url.pathname.startsWith('/service/')) return switches(url, request, response);
    if (bundler) return bundler.request(request, response);
    if (files) return files(url, request, response);
    throw new HttpError(404, 'The local service runs. It was started without the app.');
  }

  const server = http.createServer((request, response) => {
    answer(request, response).catch((error: unknown) => {
      if (!(error instanceof HttpError)) console.error(error);
      if (response.headersSent) response.destroy();
      else sendText(response, error instanceof HttpError ? error.status : 500, error instanceof Error ? error.message : 'The local service failed.');
    });
  });
  server.on('upgrade', (request, socket, head) => {
    if (SYNC.test(request.url ?? '')) sockets.handleUpgrade(request, socket, head, (client) => sync.accept(client, originOf(request)));
    else if (TO_COMPUTER.test(request.url ?? '')) sockets.handleUpgrade(request, socket, head, (client) => relay.accept(client, request));
    else if (bundler) bundler.upgrade(request, socket, head);
    else socket.destroy();
  });

  const host = options.host ?? '127.0.0.1';
  await new Promise<void>((resolve, reject) => {
    server.once('error', reject);
    server.listen(options.port, host, resolve);
  });
  const { port } = server.address() as AddressInfo;
  const url = `http://${host === '0.0.0.0' ? '127.0.0.1' : host}:${port}`;
  const demo = accountByEmail('demo@example.com');
  for (const name of ['threads.demo', 'library.browse.demo']) if (demo) backend.backstage(name, {}, { account: demo.id, origin: url });
  return {
    port,
    url,
    close: async () => {
      sync.close();
      backend.close();
      const closed = new Promise((resolve) => server.close(resolve));
      server.closeAllConnections();
      await closed;
    },
  };
}
