import type { IncomingMessage, ServerResponse } from 'node:http';
import { setTimeout } from 'node:timers/promises';

import type { Backend } from '../backend/backend';
import { HttpError, readBody, sendJson } from './http';

const UPLOAD_LIMIT = 512 * 1024 * 1024;

/** Takes uploads and gives stored files out, to pages of any origin as the real storage does. */
export async function serveStoredFiles(backend: Backend, url: URL, request: IncomingMessage, response: ServerResponse): Promise<void> {
  response.setHeader('Access-Control-Allow-Origin', '*');
  if (request.method === 'OPTIONS') {
    response.writeHead(204, { 'Access-Control-Allow-Methods': 'GET, POST', 'Access-Control-Allow-Headers': '*', 'Access-Control-Max-Age': '86400' }).end();
    return;
  }
  // What follows the id is for people.
  const name = url.pathname.split('/storage/')[1]?.split('/')[0] ?? '';
  if (request.method === 'POST' && name === 'upload') return takeUpload(backend, url, request, response);

  // For pages that must do without a picture.
  if (name === 'never') return;

  const file = backend.files.get(name);
  if (!file) throw new HttpError(404, 'There is no such file.');
  const headers = {
    'Content-Type': file.type,
    'Accept-Ranges': 'bytes',
    'Cache-Control': 'private, max-age=31536000, immutable',
    'X-Content-Type-Options': 'nosniff',
    // A stored page must not run as if it were the app, which has the same origin here.
    ...(/html|xml/.test(file.type) && { 'Content-Security-Policy': 'sandbox' }),
  };
  const total = file.bytes.length;
  const range = rangeIn(request.headers.range, total);
  if (range === 'outside') {
    response.writeHead(416, { 'Content-Range': `bytes */${total}` }).end();
    return;
  }
  const bytes = range ? file.bytes.subarray(range.start, range.end + 1) : file.bytes;
  response.writeHead(range ? 206 : 200, {
    ...headers,
    'Content-Length': bytes.length,
    ...(range && { 'Content-Range': `bytes ${range.start}-${range.end}/${total}` }),
  });
  response.end(request.method === 'HEAD' ? undefined : bytes);
}

async function takeUpload({ files, switches }: Backend, url: URL, request: IncomingMessage, response: ServerResponse): Promise<void> {
  const account = files.redeem(url.searchParams.get('token') ?? '');
  if (account === undefined) throw new HttpError(401, 'This upload address is not good, or no longer.');
  const fault = switches.nextUpload(account);
  const speed = switches.uploadSpeed(account);
  const length = Number(request.headers['content-length'] ?? 0);
  if (fault === 'cut') {
    await setTimeout(Math.min(300, (length / speed) * 500));
    request.destroy();
    return;
  }
  const bytes = await readBody(Number.isFinite(speed) ? slowly(request, speed) : request, UPLOAD_LIMIT);
  if (fault === 'refuse') throw new HttpError(503, 'The storage takes nothing just now.');
  if (fault === 'garble') return sendJson(response, { storageId: 7 });
  sendJson(response, { storageId: files.add({ account, type: request.headers['content-type'] ?? 'application/octet-stream', bytes }) });
}

/** Reads no faster than this. The sender notices once the buffers in between are full. */
async function* slowly(request: IncomingMessage, bytesPerSecond: number): AsyncGenerator<Buffer> {
  for await (const chunk of request as AsyncIterable<Buffer>) {
    await setTimeout((chunk.length / bytesPerSecond) * 1000);
    yield chunk;
  }
}

/** The part that is asked for. Whoever asks for several parts, or in a way that is not understood, gets the whole. */
function rangeIn(header: string | undefined, total: number): { start: number; end: number } | 'outside' | undefined {
  const [, from, to] = /^bytes=(\d*)-(\d*)$/.exec(header ?? '') ?? [];
  if (from === undefined || to === undefined || (from === '' && to === '')) return undefined;
  const start = from === '' ? Math.max(0, total - Number(to)) : Number(from);
  const end = from === '' || to === '' ? total - 1 : Math.min(Number(to), total - 1);
  return start > end ? 'outside' : { start, end };
}
