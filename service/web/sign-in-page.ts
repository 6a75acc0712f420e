/*
 * Asks whether a named app or server may be used, and hands the answer to the backend. A GET looks
 * up the name and shows two buttons; the form posts to the same address, where yes and no both
 * lead to the closing page.
 */
import type { IncomingMessage, ServerResponse } from 'node:http';

import type { Backend } from '../backend/backend';
import { HttpError, readBody } from './http';
import { escaped, runsFor, sendPage } from './page';

const ADDRESS = /^\/sign-in-page\/([\w-]+)\/([\w-]+)$/;

/** Where somebody signs in to an app or a server. The page closes by itself where a browser lets it. */
export async function serveSignInPage(backend: Backend, url: URL, request: IncomingMessage, response: ServerResponse): Promise<void> {
  const [, account, id] = ADDRESS.exec(url.pathname) ?? [];
  if (!account || !id) throw new HttpError(404, 'There is no such page.');
  const run = runsFor(backend, account, request);
  const end = () => sendPage(response, 'Done', '<p>You can close this window.</p><script>window.close()</script>');

  if (request.method === 'POST') {
    const answer = new URLSearchParams(String(await readBody(request, 1000))).get('answer');
    run('mcpOAuthFlow.answerSignIn', { id, does: answer === 'yes' });
    return end();
  }
  const name = run('mcpOAuthFlow.signInPage', { id });
  // Without a name there is nothing to ask, so the closing page comes instead of the form.
  if (typeof name !== 'string') return end();
  const buttons = '<button name="answer" value="yes">Continue</button><button name="answer" value="no">Cancel</button>';
  // The title goes in unescaped because sendPage escapes it itself; escaping it here too would
  // show "A & B" as "A &amp; B". The body is taken as HTML, so the name is escaped there.
  sendPage(response, name, `<p>Let Korvu use ${escaped(name)}?</p><form method="post">${buttons}</form>`);
}
