import type { IncomingMessage, ServerResponse } from 'node:http';

import type { Files } from '../backend/files';
import { HttpError, readBody, sendJson } from './http';

const UPLOAD_LIMIT = 512 * 1024 * 1024;

/** Takes uploads and gives stored files out, to pages of any origin as the real storage does. */
export async function serveStoredFiles(files: Files, url: URL, request: IncomingMessage, response: ServerResponse): Promise<void> {
  response.setHeader('Access-Control-Allow-Origin', '*');
  if (request.method === 'OPTIONS') {
    response.writeHead(204, { 'Access-Control-Allow-Methods': 'GET, POST', 'Access-Control-Allow-Headers': '*', 'Access-Control-Max-Age': '86400' }).end();
    return;
  }
  const name = url.pathname.split('/').at(-1) ?? '';
  if (request.method === 'POST' && name === 'upload') {
    const account = files.redeem(url.searchParams.get('token') ?? '');
    if (account === undefined) throw new HttpError(401, 'This upload address is not good, or no longer.');
    const bytes = await readBody(request, UPLOAD_LIMIT);
    return sendJson(response, { storageId: files.add({ account, type: request.headers['content-type'] ?? 'application/octet-stream', bytes }) });
  }
  const file = files.get(name);
  if (!file) throw new HttpError(404, 'There is no such file.');
  response.writeHead(200, {
    'Content-Type': file.type,
    'Content-Length': file.bytes.length,
    'Cache-Control': 'private, max-age=31536000, immutable',
    'X-Content-Type-Options': 'nosniff',
    // A stored page must not run as if it were the app, which has the same origin here.
    ...(/html|xml/.test(file.type) && { 'Content-Security-Policy': 'sandbox' }),
  });
  response.end(request.method === 'HEAD' ? undefined : file.bytes);
}
