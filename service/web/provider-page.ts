import type { IncomingMessage, ServerResponse } from 'node:http';

import type { JSONValue } from 'convex/values';

import type { Backend } from '../backend/backend';
import { HttpError, originOf, readBody } from './http';

type Shown = {
  isOver: boolean;
  purchase: { name: string; cents: number } | null;
  subscription: { name: string; isEnding: boolean } | null;
};

const STYLE = `body{font:17px/1.4 system-ui,sans-serif;max-width:22rem;margin:15vh auto;padding:0 1.5rem;color:#111;background:#fff}
button{font:inherit;font-weight:600;display:block;width:100%;margin:.75rem 0;padding:.8rem;border:0;border-radius:2rem;background:#eee}
button[value=yes]{background:#111;color:#fff}`;

export function sendPage(response: ServerResponse, title: string, body: string) {
  const html = `<!doctype html><html lang="en"><meta charset="utf-8"><meta name="viewport" content="width=device-width"><title>${title}</title><style>${STYLE}</style><h1>${title}</h1>${body}</html>`;
  response.writeHead(200, { 'Content-Type': 'text/html; charset=utf-8' }).end(html);
}

/** Where the provider's pages end. The app itself would start a second time in their window. */
export const sendEndPage = (response: ServerResponse) => sendPage(response, 'Done', '<p>You can close this window.</p>');

/** Stands for the help site. */
export const sendSupportPage = (response: ServerResponse) => sendPage(response, 'Support', '<p>On a development machine nobody answers here.</p>');

const ADDRESS = /^\/provider\/([\w-]+)\/([\w-]+)$/;

const buttons = (yes: string, no: string) =>
  `<form method="post"><button name="answer" value="yes">${yes}</button><button name="answer" value="no">${no}</button></form>`;

/** The pages on which the billing provider takes payments and cancellations. */
export async function serveProviderPage(backend: Backend, url: URL, request: IncomingMessage, response: ServerResponse): Promise<void> {
  const [, account, id] = ADDRESS.exec(url.pathname) ?? [];
  if (!account || !id) throw new HttpError(404, 'There is no such page.');
  const run = (call: string, args: JSONValue) => {
    const outcome = backend.backstage(call, args, { account, origin: originOf(request) });
    if (!outcome.success) throw new HttpError(404, 'There is no such page.');
    return outcome.value;
  };

  if (request.method === 'POST') {
    const answer = new URLSearchParams(String(await readBody(request, 1000))).get('answer');
    const leadsTo = run('autumn.answer', { id, does: answer === 'yes' });
    response.writeHead(303, { Location: new URL(String(leadsTo), originOf(request)).href }).end();
    return;
  }
  const { isOver, purchase, subscription } = run('autumn.page', { id }) as unknown as Shown;
  if (isOver) return sendEndPage(response);
  if (purchase) return sendPage(response, purchase.name, `<p>$${(purchase.cents / 100).toFixed(2)}</p>${buttons('Pay', 'Cancel')}`);
  if (!subscription || subscription.isEnding) return sendPage(response, 'Billing', `<p>${subscription ? 'Your plan is set to end.' : 'You have no subscription.'}</p>`);
  sendPage(response, 'Billing', `<p>You are on ${subscription.name}.</p>${buttons('Cancel plan', 'Back')}`);
}
