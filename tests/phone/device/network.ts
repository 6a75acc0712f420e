/*
 * Carries the app's HTTP requests and WebSocket connections, sending those meant for
 * localhost:4400 to the given address. Cookies from responses are kept and sent with later
 * requests. Open sockets and requests are held in sets so that close can break them off;
 * afterwards new ones can be made, and the cookies remain.
 */
import http from 'node:http';
import WebSocket from 'ws';

import type { Host } from '../native/types';

/** Where the app looks for the service of the machine that it was built on. */
const SERVICE = /^(https?|ws):\/\/localhost:4400/;

/** The phone's network. What the app asks of the local service goes to the one at `address`. */
export function createNetwork(address: string): Pick<Host, 'request' | 'connect'> & { close(): void } {
  const cookies = new Map<string, string>();
  const sockets = new Set<WebSocket>();
  const requests = new Set<http.ClientRequest>();

  return {
    request({ url, method, headers, body }, listener) {
      if (!SERVICE.test(url)) {
        // Waits for a microtask so that the listener hears the refusal only after the caller has
        // its cancel function.
        queueMicrotask(() => listener.end('This phone reaches only the local service.'));
        return () => {};
      }
      // These come after the app's own headers and so replace a `host` or `cookie` of the same
      // spelling.
      const sent = { ...Object.fromEntries(headers), host: 'localhost:4400', cookie: [...cookies].map((cookie) => cookie.join('=')).join('; ') };
      const request = http.request(url.replace(SERVICE, address), { method, headers: sent, agent: false }, (response) => {
        for (const line of response.headers['set-cookie'] ?? []) {
          // `sid=abc; Path=/` is kept as `sid` with `abc`. A later cookie of the same name
          // replaces the value.
          const [, name = '', value = ''] = /^([^=]+)=([^;]*)/.exec(line) ?? [];
          cookies.set(name, value);
        }
        // A header with several values is an array here, which String joins with commas.
        const received = Object.entries(response.headers).map(([name, value]): [string, string] => [name, String(value)]);
        listener.response(response.statusCode!, received, response.statusMessage ?? '');
        response.on('data', (chunk: Buffer) => listener.data(chunk));
        response.on('end', () => listener.end());
        response.on('error', ({ message }) => listener.end(message));
      });
      request.on('error', ({ message }) => listener.end(message));
      requests.add(request);
      request.on('close', () => requests.delete(request));
      request.end(body && Buffer.from(body));
      return () => void request.destroy();
    },
    connect(url, protocols, tell) {
      // Replacing `http` by `ws` also turns `https` into `wss`.
      const socket = new WebSocket(url.replace(SERVICE, address.replace('http', 'ws')), protocols, { headers: { host: 'localhost:4400' } });
      sockets.add(socket);
      socket.on('open', () => tell('Open', { protocol: socket.protocol }));
      socket.on('message', (data) => tell('Message', { type: 'text', data: String(data) }));
      socket.on('close', (code, reason) => tell('Closed', { code, reason: String(reason), clean: true }));
      socket.on('error', ({ message }) => tell('Failed', { message }));
      return { send: (data) => socket.send(data), close: (code, reason) => socket.close(code, reason) };
    },
    /** Everything under way breaks off. */
    close() {
      for (const socket of sockets) socket.terminate();
      // The error makes the request emit 'error', which ends its listener with this message.
      // Requests leave their set on 'close', while sockets are cleared here.
      for (const request of requests) request.destroy(new Error('The network connection was lost.'));
      sockets.clear();
    },
  };
}
