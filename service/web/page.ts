import type { IncomingMessage, ServerResponse } from 'node:http';

import type { JSONValue } from 'convex/values';

import type { Backend } from '../backend/backend';
import { HttpError, originOf } from './http';

const STYLE = `body{font:17px/1.4 system-ui,sans-serif;max-width:22rem;margin:15vh auto;padding:0 1.5rem;color:#111;background:#fff}
button{font:inherit;font-weight:600;display:block;width:100%;margin:.75rem 0;padding:.8rem;border:0;border-radius:2rem;background:#eee}
button[value=yes]{background:#111;color:#fff}
pre{font:inherit;white-space:pre-wrap}`;

export const escaped = (text: string) => text.replaceAll('&', '&amp;').replaceAll('<', '&lt;');

/** The title is plain words, the body HTML. */
export const pageOf = (title: string, body: string) =>
  `<!doctype html><html lang="en"><meta charset="utf-8"><meta name="viewport" content="width=device-width"><title>${escaped(title)}</title><style>${STYLE}</style><h1>${escaped(title)}</h1>${body}</html>`;

/** A page of somebody else's, such as a payment provider. */
export const sendPage = (response: ServerResponse, title: string, body: string) =>
  void response.writeHead(200, { 'Content-Type': 'text/html; charset=utf-8' }).end(pageOf(title, body));

/** Where such pages end. The app itself would start a second time in their window. */
export const sendEndPage = (response: ServerResponse) => sendPage(response, 'Done', '<p>You can close this window.</p>');

/** Stands for the help site. */
export const sendSupportPage = (response: ServerResponse) => sendPage(response, 'Support', '<p>On a development machine nobody answers here.</p>');

/** What a page runs for the account that its address names. */
export const runsFor = (backend: Backend, account: string, request: IncomingMessage) => (call: string, args: JSONValue) => {
  const outcome = backend.backstage(call, args, { account, origin: originOf(request) });
  if (!outcome.success) throw new HttpError(404, 'There is no such page.');
  return outcome.value;
};
