/*
 * Shows what there is to pay or cancel on a GET and settles it on a POST. Both take the account
 * and the id from the address, since the form posts back to where it came from. The posted answer
 * goes to the backend, which names the address to go to next.
 */
import type { IncomingMessage, ServerResponse } from 'node:http';

import type { Backend } from '../backend/backend';
import { HttpError, originOf, readBody } from './http';
import { runsFor, sendEndPage, sendPage } from './page';

/**
 * The cast below checks nothing at run time, so this must match what 'autumn.page' returns.
 */
type Shown = {
  isOver: boolean;
  purchase: { name: string; cents: number } | null;
  subscription: { name: string; isEnding: boolean } | null;
};

const ADDRESS = /^\/provider\/([\w-]+)\/([\w-]+)$/;

/**
 * Both buttons share one name, and a browser sends just the pressed one, as answer=yes or
 * answer=no.
 */
const buttons = (yes: string, no: string) =>
  `<form method="post"><button name="answer" value="yes">${yes}</button><button name="answer" value="no">${no}</button></form>`;

/** The pages on which the billing provider takes payments and cancellations. */
export async function serveProviderPage(backend: Backend, url: URL, request: IncomingMessage, response: ServerResponse): Promise<void> {
  const [, account, id] = ADDRESS.exec(url.pathname) ?? [];
  if (!account || !id) throw new HttpError(404, 'There is no such page.');
  const run = runsFor(backend, account, request);

  if (request.method === 'POST') {
    const answer = new URLSearchParams(String(await readBody(request, 1000))).get('answer');
    const leadsTo = run('autumn.answer', { id, does: answer === 'yes' });
    // A 303 makes the browser fetch the next page with GET, so reloading that page does not send
    // the answer again. A relative address is resolved against the origin of this request.
    response.writeHead(303, { Location: new URL(String(leadsTo), originOf(request)).href }).end();
    return;
  }
  const { isOver, purchase, subscription } = run('autumn.page', { id }) as unknown as Shown;
  if (isOver) return sendEndPage(response);
  // A purchase goes before a subscription if both are there. 1999 cents show as $19.99, and 500 as
  // $5.00.
  if (purchase) return sendPage(response, purchase.name, `<p>$${(purchase.cents / 100).toFixed(2)}</p>${buttons('Pay', 'Cancel')}`);
  if (!subscription || subscription.isEnding) return sendPage(response, 'Billing', `<p>${subscription ? 'Your plan is set to end.' : 'You have no subscription.'}</p>`);
  sendPage(response, 'Billing', `<p>You are on ${subscription.name}.</p>${buttons('Cancel plan', 'Back')}`);
}
