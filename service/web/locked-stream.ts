/*
 * Answers with a stream of JSON lines: reasoning and delta events, each after its pause, then a
 * done event with the totals. The token is checked before the body is read, and a transaction then
 * checks the lock and takes a queued ending if there is one. That ending decides where the answer
 * leaves this course: before the status is sent, before the first event, or after the first delta.
 */
import type { IncomingMessage, ServerResponse } from 'node:http';

import { verifyToken } from '../auth/tokens';
import type { Backend } from '../backend/backend';
import { answerTo } from '../chat/answers';
import { endings } from '../chat/locked';
import { piecesOf, SENTENCE_TAKES, sentencesOf, type Part } from '../chat/reply';
import { threads } from '../chat/rows';
import { HttpError, originOf, readJson } from './http';

export const LOCKED_STREAM = '/locked-stream';

/** A locked thread goes out whole with every message. */
const LIMIT = 16 * 1024 * 1024;

/** Writes a reply of a locked thread for the phone, which seals and stores it. Nothing of it stays here. */
export async function serveLockedStream(backend: Backend, request: IncomingMessage, response: ServerResponse): Promise<void> {
  const account = verifyToken(request.headers.authorization?.replace(/^Bearer /, '') ?? '')?.userId;
  if (!account) throw new HttpError(401, 'Who is asking?');
  const { threadId, messages, model, thinking } = await readJson(request, LIMIT);
  const origin = originOf(request);
  // The lock is checked first, so a request turned away with 409 uses up no ending. One that gets
  // through removes the ending it takes, and the next request finds the one after it.
  const ending = backend.transact(account, origin, ({ db }) => {
    if (!db.get(threads, String(threadId))?.lock) throw new HttpError(409, 'This thread is not locked.');
    const next = db.find(endings)[0];
    if (next) db.remove(endings, next.id);
    return next?.ending;
  });
  if (ending === 'refused') throw new HttpError(401, 'This token is not good.');
  if (ending === 'badGateway') return void response.writeHead(502, { 'Content-Type': 'text/html' }).end('<h1>Bad gateway</h1>');

  response.writeHead(200, { 'Content-Type': 'application/x-ndjson', 'Cache-Control': 'no-store' });
  if (ending === 'empty') return void response.end();
  // Sends the status now instead of with the first event. After 'silent' the answer then stays
  // open and empty.
  response.flushHeaders();
  if (ending === 'silent') return;

  const wait = (ms: number) => new Promise<void>((resolve) => backend.transact(account, origin, ({ after }) => after(ms, () => resolve())));
  const tell = (event: object) => response.write(`${JSON.stringify(event)}\n`);
  if (ending === 'error') {
    tell({ t: 'error', message: 'This model is busy. Try again.' });
    return void response.end();
  }

  const said = Array.isArray(messages) ? (messages as { role?: unknown; content?: unknown }[]) : [];
  const asked = said.findLast(({ role }) => role === 'user')?.content;
  const began = Date.now();
  let length = 0;
  for (const { t, v, ms } of eventsOf(answerTo({ content: String(asked ?? ''), options: { model: String(model), thinking: thinking === true } }))) {
    await wait(ms);
    // The phone may have gone during the pause, so this is asked between each wait and the write
    // after it.
    if (response.destroyed) return;
    tell({ t, v });
    if (t === 'delta') length += v.length;
    // An ending that gets this far lets the reasoning and one piece of text out before the answer
    // stalls, stops or fails.
    if (ending && t === 'delta') break;
  }
  if (ending === 'silentLater') return;
  // As HTTP this is a regular end, so a reader can tell the cut by the missing done event.
  if (ending === 'cut') return void response.end();
  // The last event may come without its line feed.
  if (ending === 'errorLater') return void response.end(JSON.stringify({ t: 'error', message: 'This model broke off.' }));
  // Reasoning does not count towards the length. Four characters make a token, rounded up: 10
  // characters give 3.
  tell({ t: 'done', outputTokens: Math.ceil(length / 4), durationMs: Date.now() - began });
  response.end();
}

/** The words of a scripted reply. A locked thread has no tools, so its other steps are left out. */
function* eventsOf(parts: readonly Part[]): Generator<{ t: 'delta' | 'reasoning'; v: string; ms: number }> {
  for (const part of parts) {
    // A string goes out in pieces with a pause for each, a burst whole after a single pause.
    if (typeof part === 'string') for (const { text, wait } of piecesOf(part)) yield { t: 'delta', v: text, ms: wait };
    else if ('burst' in part) yield { t: 'delta', v: part.burst, ms: part.after };
    else if ('step' in part && part.step.kind === 'thought') {
      for (const sentence of sentencesOf(part.step)) yield { t: 'reasoning', v: sentence, ms: SENTENCE_TAKES };
    }
  }
}
