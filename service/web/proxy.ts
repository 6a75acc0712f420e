/*
 * Passes traffic to one target in two ways. Plain requests are sent anew through http.request,
 * with both bodies streamed; upgrades get a bare TCP connection, on which the request head is
 * written out by hand before bytes flow both ways. In both, when one side closes early the other
 * is torn down, so no half-open connection stays behind.
 */
import http, { type IncomingMessage, type ServerResponse } from 'node:http';
import net from 'node:net';
import type { Duplex } from 'node:stream';

/** Hands requests and web sockets on to the app's bundler. */
export function proxyTo(target: string) {
  const { hostname, port } = new URL(target);

  return {
    request(request: IncomingMessage, response: ServerResponse): void {
      const onward = http.request({ hostname, port, path: request.url, method: request.method, headers: request.headers }, (answer) => {
        response.writeHead(answer.statusCode ?? 502, answer.headers);
        answer.pipe(response);
        answer.on('error', () => response.destroy());
      });
      onward.on('error', () => {
        // Once the head has gone out the status cannot change, so the answer is broken off. Before
        // that, Refresh makes the browser load the page again after a second.
        if (response.headersSent) response.destroy();
        else response.writeHead(503, { 'Content-Type': 'text/plain; charset=utf-8', Refresh: '1' }).end('The app is still being built. This page will try again.');
      });
      response.on('close', () => onward.destroy());
      request.pipe(onward);
    },

    upgrade(request: IncomingMessage, socket: Duplex, head: Buffer): void {
      const onward = net.connect(Number(port), hostname, () => {
        // rawHeaders alternates names and values, so even places are names: ['Host', 'a',
        // 'Upgrade', 'websocket'] gives two lines. Repeated headers are kept.
        const headers = request.rawHeaders.flatMap((name, index) => (index % 2 === 0 ? [`${name}: ${request.rawHeaders[index + 1]}`] : []));
        onward.write([`${request.method} ${request.url} HTTP/1.1`, ...headers, '', ''].join('\r\n'));
        // These bytes were read along with the request head, so they must go out before the pipe
        // brings later ones.
        onward.write(head);
        onward.pipe(socket).pipe(onward);
      });
      onward.on('error', () => socket.destroy());
      socket.on('error', () => onward.destroy());
      onward.on('close', () => socket.destroy());
      socket.on('close', () => onward.destroy());
    },
  };
}
