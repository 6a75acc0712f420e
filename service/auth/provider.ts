import { randomUUID } from 'node:crypto';
import type { IncomingMessage, ServerResponse } from 'node:http';

import { HttpError, readBody } from '../web/http';
import { MOUNT } from './call';

/** Takes the e-mail address of the outside account, or null when the person said no. */
type Answered = (email: string | null) => void;

/** The people who stand before the provider's page now, by the secret part of its address. */
const questions = new Map<string, { returnTo: string; answered: Answered }>();

/** Gives the address of the provider's page. From there the browser goes on to `returnTo`. */
export function askProvider(base: string, returnTo: string, answered: Answered): string {
  const id = randomUUID();
  questions.set(id, { returnTo, answered });
  return `${base}/google/${id}`;
}

const PAGE = `<!doctype html>
<html lang="en">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>Sign in with Google</title>
<style>
  :root { color-scheme: light dark; font: 16px/1.5 system-ui, sans-serif }
  body { max-width: 22rem; margin: 4rem auto; padding: 0 1.5rem }
  h1 { font-size: 1.25rem }
  label, input { display: block; width: 100%; box-sizing: border-box }
  input { font: inherit; padding: .6rem; margin: .25rem 0 1rem }
  button { font: inherit; padding: .5rem 1.25rem }
</style>
<h1>Sign in with Google</h1>
<p>On a development machine this page stands for Google. Any address will do.</p>
<form method="post">
  <label>Email <input type="email" name="email" value="google@example.com" required></label>
  <button>Continue</button>
  <button name="refused" value="1" formnovalidate>Cancel</button>
</form>`;

/** The page that stands for the outside provider, and what its buttons send. */
export async function serveProvider(url: URL, request: IncomingMessage, response: ServerResponse): Promise<void> {
  const id = url.pathname.slice(`${MOUNT}/google/`.length);
  const question = questions.get(id);
  if (!question) throw new HttpError(404, 'This sign-in is over. Start again in the app.');
  if (request.method !== 'POST') {
    response.writeHead(200, { 'Content-Type': 'text/html; charset=utf-8', 'Cache-Control': 'no-store' }).end(PAGE);
    return;
  }
  const form = new URLSearchParams(String(await readBody(request, 10_000)));
  questions.delete(id);
  question.answered(form.has('refused') ? null : form.get('email') || null);
  response.writeHead(303, { Location: question.returnTo }).end();
}
