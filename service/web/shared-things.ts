import type { ServerResponse } from 'node:http';

import type { Backend } from '../backend/backend';
import { HttpError } from './http';
import { escaped, pageOf } from './page';

export const SHARED = /^\/(share|file|doc|visual)\/([^/]+)$/;

type Shared = { url: string } | { page: string } | { title: string; words: string } | null;

/** Answers the links under which everyone can see what a person shares. */
export function serveSharedThing(backend: Backend, url: URL, response: ServerResponse): void {
  const [, kind = '', token = ''] = SHARED.exec(url.pathname) ?? [];
  for (const account of backend.accounts) {
    const outcome = backend.backstage('library.share.open', { kind, token }, { account, origin: url.origin });
    const shared = outcome.success ? (outcome.value as Shared) : null;
    if (!shared) continue;
    if ('url' in shared) {
      response.writeHead(302, { Location: shared.url, 'Cache-Control': 'no-store' }).end();
      return;
    }
    const page = 'page' in shared ? shared.page : pageOf(shared.title, `<pre>${escaped(shared.words)}</pre>`);
    // What others have written must not run as if it were the app.
    response.writeHead(200, { 'Content-Type': 'text/html; charset=utf-8', 'Content-Security-Policy': 'sandbox allow-scripts' }).end(page);
    return;
  }
  throw new HttpError(404, 'This isn’t shared, or no longer.');
}
