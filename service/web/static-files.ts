import fs from 'node:fs/promises';
import type { IncomingMessage, ServerResponse } from 'node:http';
import path from 'node:path';
import { promisify } from 'node:util';
import zlib from 'node:zlib';

import { HttpError } from './http';

const TYPES: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.mjs': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json',
  '.map': 'application/json',
  '.webmanifest': 'application/manifest+json',
  '.txt': 'text/plain; charset=utf-8',
  '.svg': 'image/svg+xml',
  '.wasm': 'application/wasm',
  '.ttf': 'font/ttf',
  '.otf': 'font/otf',
  '.woff': 'font/woff',
  '.woff2': 'font/woff2',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.jpeg': 'image/jpeg',
  '.gif': 'image/gif',
  '.webp': 'image/webp',
  '.ico': 'image/x-icon',
  '.mp3': 'audio/mpeg',
  '.m4a': 'audio/mp4',
  '.wav': 'audio/wav',
  '.mp4': 'video/mp4',
};

const SHRINKS = /^(text|application|image\/svg|font\/[ot]tf)/;
const SMALLEST_SHRUNK = 1024;

/** The bundler puts a hash of the content into these names, so they never change. */
const HASHED = /[.-][0-9a-f]{32}\./;

const ENCODINGS = {
  br: (bytes: Buffer) => promisify(zlib.brotliCompress)(bytes, { params: { [zlib.constants.BROTLI_PARAM_QUALITY]: 5 } }),
  gzip: (bytes: Buffer) => promisify(zlib.gzip)(bytes),
};

/** No other site may hold the app in a frame. The README asks the same of every server. */
const UNFRAMED = { 'Content-Security-Policy': "frame-ancestors 'self'", 'X-Frame-Options': 'SAMEORIGIN' };

/** Answers with the files of a web export. Any other address is a screen of the app, and all screens are one page. */
export function staticFiles(folder: string) {
  const root = path.resolve(folder);
  const shrunk = new Map<string, Promise<Buffer>>();

  return async (url: URL, request: IncomingMessage, response: ServerResponse): Promise<void> => {
    const file = await fileFor(root, url.pathname, request.headers.accept ?? '');
    const type = TYPES[path.extname(file.name)] ?? 'application/octet-stream';
    response.setHeaders(new Map(Object.entries(UNFRAMED)));
    response.setHeader('Content-Type', type);
    response.setHeader('Cache-Control', HASHED.test(path.basename(file.name)) ? 'public, max-age=31536000, immutable' : 'no-cache');

    let { bytes } = file;
    if (SHRINKS.test(type) && bytes.length >= SMALLEST_SHRUNK) {
      response.setHeader('Vary', 'Accept-Encoding');
      const accepted = String(request.headers['accept-encoding'] ?? '');
      const encoding = (['br', 'gzip'] as const).find((name) => new RegExp(`\\b${name}\\b`).test(accepted));
      if (encoding) {
        const key = `${encoding} ${file.changed} ${file.name}`;
        const made = shrunk.get(key) ?? ENCODINGS[encoding](bytes);
        shrunk.set(key, made);
        bytes = await made;
        response.setHeader('Content-Encoding', encoding);
      }
    }
    response.setHeader('Content-Length', bytes.length);
    response.end(request.method === 'HEAD' ? undefined : bytes);
  };
}

async function fileFor(root: string, pathname: string, accept: string): Promise<{ name: string; bytes: Buffer; changed: number }> {
  const name = path.join(root, decoded(pathname));
  const isInside = name.startsWith(root + path.sep);
  const found = isInside ? await readFile(name) : undefined;
  if (found) return found;
  // A missing script or picture must not be answered with a page, or the mistake shows far from its place.
  const isScreen = accept.includes('text/html') || path.extname(name) === '';
  const page = isScreen ? await readFile(path.join(root, 'index.html')) : undefined;
  if (!page) throw new HttpError(404, `There is no ${pathname}.`);
  return page;
}

async function readFile(name: string) {
  const stats = await fs.stat(name).catch(() => undefined);
  return stats?.isFile() ? { name, bytes: await fs.readFile(name), changed: stats.mtimeMs } : undefined;
}

function decoded(pathname: string): string {
  try {
    return decodeURIComponent(pathname).replaceAll('\0', '');
  } catch {
    throw new HttpError(400, 'This address cannot be read.');
  }
}
