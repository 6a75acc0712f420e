/*
 * Runs a backend behind a real HTTP and WebSocket server on the loopback address, and makes
 * clients that connect to it. Plain requests go to the stored files, sockets go to the
 * `SyncServer`, and both use the same `Backend`. Tokens come from `makeToken`, and the verifier
 * given to `SyncServer` reads the account back out of them. The `revoked` set is shared with the
 * caller, so a token added to it is refused from the next check on.
 */
import http from 'node:http';
import type { AddressInfo } from 'node:net';

import { ConvexClient } from 'convex/browser';
import { ConvexReactClient } from 'convex/react';
import { WebSocket, WebSocketServer } from 'ws';

import { originOf } from '../web/http';
import { serveStoredFiles } from '../web/stored-files';
import { Backend } from './backend';
import type { BackendFunction } from './functions';
import { SyncServer } from './sync-server';

const OPTIONS = { webSocketConstructor: WebSocket as unknown as typeof globalThis.WebSocket, unsavedChangesWarning: false, logger: false };

type Claims = { sub: string; iat: number; exp: number; serial: number };

const encode = (value: object) => Buffer.from(JSON.stringify(value)).toString('base64url');

let serial = 0;

/** A token in the form that the client reads, unsigned: these tests are about the backend, which asks others whether a token is good. */
export function makeToken(account: string, lifetime = 3600): string {
  const iat = Math.floor(Date.now() / 1000);
  // The serial keeps two tokens apart that are made for one account within the same second;
  // otherwise revoking one would revoke both, as `revoked` holds whole tokens.
  return `${encode({ alg: 'none' })}.${encode({ sub: account, iat, exp: iat + lifetime, serial: (serial += 1) } satisfies Claims)}.`;
}

/** A backend with these functions behind a real socket, and real clients for it. */
export async function startTestBackend(functions: ReadonlyMap<string, BackendFunction>, port = 0) {
  const revoked = new Set<string>();
  const backend = new Backend(functions);
  const sync = new SyncServer(backend, (token) => {
    const claims = JSON.parse(String(Buffer.from(token.split('.')[1] ?? '', 'base64url')) || '{}') as Partial<Claims>;
    return claims.sub === undefined || revoked.has(token) ? null : { userId: claims.sub };
  });
  const server = http.createServer((request, response) => {
    serveStoredFiles(backend, new URL(request.url ?? '/', originOf(request)), request, response).catch(() => response.writeHead(500).end());
  });
  const sockets = new WebSocketServer({ server });
  sockets.on('connection', (socket, request) => sync.accept(socket, originOf(request)));
  // With port 0 the system picks a free port, so the address can be read only once the server
  // listens.
  await new Promise<void>((resolve) => server.listen(port, '127.0.0.1', resolve));
  const address = server.address() as AddressInfo;
  const url = `http://127.0.0.1:${address.port}`;
  const clients: { close: () => unknown }[] = [];

  const signedIn = <C extends ConvexClient | ConvexReactClient>(client: C, account?: string): C => {
    clients.push(client);
    if (account !== undefined) client.setAuth(async () => makeToken(account));
    return client;
  };

  return {
    backend,
    sync,
    revoked,
    url,
    port: address.port,
    client: (account?: string) => signedIn(new ConvexClient(url, OPTIONS), account),
    reactClient: (account?: string) => signedIn(new ConvexReactClient(url, OPTIONS), account),
    stop: async () => {
      sync.close();
      backend.close();
      // The order matters: `closeAllConnections` leaves upgraded sockets alone, so `sync.close`
      // has to cut them first, or `server.close` would go on waiting for them.
      const closed = new Promise((resolve) => server.close(resolve));
      server.closeAllConnections();
      await closed;
    },
    async close() {
      // Clients go first, since one still open would try to reconnect to a stopped server.
      for (const client of clients) await client.close();
      await this.stop();
    },
  };
}
