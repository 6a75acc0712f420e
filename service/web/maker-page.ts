/*
 * Serves a sign-in page whose address carries the account, the provider and a code. The backend is
 * asked first how the sign-in stands, and its answer picks the page: a notice that it is over, the
 * code to copy, or a form for typing one. A posted code that is accepted leads to the closing
 * page; otherwise the form is shown again.
 */
import type { IncomingMessage, ServerResponse } from 'node:http';

import type { Backend } from '../backend/backend';
import { HttpError, readBody } from './http';
import { runsFor, sendEndPage, sendPage } from './page';

/**
 * Each part holds only letters, digits, underscores and hyphens, so the code can stand in the HTML
 * below without escaping.
 */
const ADDRESS = /^\/maker\/([\w-]+)\/([\w-]+)\/([\w-]+)$/;

/** Where a maker of models has people sign in: it gives out a code at the end, or asks for the one that the app shows. */
export async function serveMakerPage(backend: Backend, url: URL, request: IncomingMessage, response: ServerResponse): Promise<void> {
  const [, account, provider, code] = ADDRESS.exec(url.pathname) ?? [];
  if (!account || !provider || !code) throw new HttpError(404, 'There is no such page.');
  const run = runsFor(backend, account, request);

  const { maker, asksCode, isOpen } = run('subscriptions.makerPage', { provider, code }) as { maker: string; asksCode: boolean; isOpen: boolean };
  if (!isOpen) return sendPage(response, maker, '<p>This sign-in is over. Start again in the app.</p>');
  if (!asksCode) return sendPage(response, maker, `<p>You are signed in. Paste this code into the app:</p><p><strong>${code}</strong></p>`);
  if (request.method === 'POST') {
    const typed = new URLSearchParams(String(await readBody(request, 1000))).get('code') ?? '';
    if (run('subscriptions.enterCode', { provider, code: typed })) return sendEndPage(response);
  }
  sendPage(response, maker, '<form method="post"><label>The code that the app shows <input name="code" required></label><button>Continue</button></form>');
}
