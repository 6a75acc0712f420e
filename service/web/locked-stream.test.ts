/*
 * Starts a service on a free port and talks to it in two ways, by a Convex client and by plain
 * POSTs with the same token. The steps build on each other: a turn is refused while the thread has
 * no lock, the finished thread is then locked, one undisturbed stream is read to its end, and last
 * come turns whose endings were set beforehand.
 */
import { ConvexClient } from 'convex/browser';
import { makeFunctionReference } from 'convex/server';
import { expect, test, vi } from 'vitest';
import { WebSocket } from 'ws';

import { createAccount } from '../auth/accounts';
import { startSession } from '../auth/sessions';
import { sessionToken } from '../auth/tokens';
import { startService } from '../server';

test('streams the replies of locked threads to whom they belong, keeps no word, and ends badly when told to', async () => {
  const service = await startService({ port: 0 });
  const account = createAccount({ email: 'locked@example.com', password: 'korvu-demo-1' });
  const token = sessionToken(startSession(account, 'test'), service.url, 'convex');
  const client = new ConvexClient(service.url, { webSocketConstructor: WebSocket as never, logger: false });
  client.setAuth(async () => token);
  const post = (path: string, body: object) =>
    fetch(service.url + path, { method: 'POST', headers: { 'Content-Type': 'application/json', Authorization: `Bearer ${token}` }, body: JSON.stringify(body) });
  const tell = (name: string, args: object) => client.mutation(makeFunctionReference<'mutation'>(name), args);
  const turn = (threadId: string, content = 'echo Quillfish. They swim by night, and by day they sleep among the piles of the old pier.') =>
    post('/locked-stream', { threadId, model: 'Auto', thinking: true, messages: [{ role: 'user', content }] });

  await post('/service/pace', { account: account.id, pace: 1000 });
  const { threadId } = (await tell('messages:sendUserMessage', { content: 'echo a', options: { routed: true, model: 'Auto', search: true, thinking: false } })) as { threadId: string };
  expect((await turn(threadId)).status).toBe(409);

  // The throw is what makes waitFor ask again. It stops once the last row is complete, so the rows
  // that get locked are finished ones.
  const rows = await vi.waitFor(async () => {
    const found = (await client.query(makeFunctionReference<'query'>('messages:listForThread'), { threadId })) as { id: string; status?: string }[];
    if (found.at(-1)?.status !== 'complete') throw new Error('Not yet');
    return found;
  });
  const sealed = `klk1.${'a'.repeat(16)}.${'a'.repeat(22)}`;
  const lock = { version: 1, salt: '', iterations: 1, passwordWrapped: '', recoveryWrapped: '' };
  // An empty list leaves out the rows that the thread has, so the lock is rejected. The next call
  // names each row that was read and goes through.
  await expect(tell('lockedThreads:lockThread', { threadId, lock, lockedTitle: sealed, bodies: [] })).rejects.toThrow('changed during the lock');
  await tell('lockedThreads:lockThread', { threadId, lock, lockedTitle: sealed, bodies: rows.map(({ id }) => ({ messageId: id, content: sealed })) });

  const body = await (await turn(threadId)).text();
  // Without trimEnd, the line feed after the last event would leave an empty string, on which
  // JSON.parse throws.
  const events = body.trimEnd().split('\n').map((line) => JSON.parse(line) as { t: string; v?: string });
  expect(events.filter(({ t }) => t === 'delta').map(({ v }) => v).join('')).toMatch(/^Quillfish\..*pier\.$/);
  expect([events[0]?.t, events.at(-1)?.t]).toEqual(['reasoning', 'done']);
  expect(await (await post('/service/holds', { account: account.id, words: 'Quillfish' })).json()).toEqual([]);

  const endings = ['refused', 'badGateway', 'empty', 'error', 'errorLater', 'cut'];
  // Each turn uses up one ending, so the turns below run one after another to keep this order.
  await post('/service/run', { account: account.id, call: 'zeroRetention.nextEndings', args: { endings } });
  const ended: [number, string][] = [];
  while (ended.length < endings.length) {
    const answer = await turn(threadId);
    ended.push([answer.status, (await answer.text()).slice(-9)]);
  }
  // Nine characters tell the endings apart: 'error' closes its line with a line feed, 'errorLater'
  // leaves it off, and 'cut' stops after a whole delta line.
  expect(ended).toEqual([[401, 'not good.'], [502, 'eway</h1>'], [200, ''], [200, 'again."}\n'], [200, 'ke off."}'], [200, expect.stringMatching(/"}\n$/)]]);
  expect(body).not.toContain('error');

  await client.close();
  await service.close();
});
