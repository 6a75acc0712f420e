import type { ConvexReactClient } from 'convex/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { wordsAt } from '@/app-state/begun-words';
import { setThreadHost, type ThreadHost } from '@/app-state/thread-host';
import { answerCodeAsk } from '@/code/asks/answer-code-ask';
import { api } from '@/foundation/backend/api';
import { holdToLine } from '@/foundation/backend/line';
import { threadApi } from '@/foundation/backend/thread-api';
import { forgetUser, noteDataOwner } from '@/foundation/forget-user';
import { sealText } from '@/locked/sealed-text';
import type { ServerRow } from '@/message/server-row';
import { randomBytes } from '@/platform/random-bytes';
import { AUTO, noteChoice, ROUTED } from '@/models/model-choice';
import { cachedRows } from '@/thread-data/cached-rows';
import { pendingSendsOf } from '@/thread-data/chat-book';
import { sendMessage } from '@/thread-data/message-send';
import { outbox } from '@/thread-data/outbox';
import { isRunning } from '@/thread-data/thread-running';

import { startTestBackend } from '../../service/backend/testing';
import { functions } from '../../service/functions';
import { loseLine } from '../../tests/lose-line';
import { lockElsewhere } from '../../tests/lock-elsewhere';
import { createChatSession, type ChatSession } from './chat-session';
import { createSay } from './say-in-chat';

vi.mock('@clerk/expo', () => ({ getClerkInstance: () => ({ user: { id: 'ana' } }) }));
vi.mock('@/platform/alert', () => ({ showAlert: vi.fn(), dropAlerts: vi.fn() }));

let service: Awaited<ReturnType<typeof startTestBackend>>;
let client: ConvexReactClient;
let session: ChatSession;

beforeEach(async () => {
  noteDataOwner('ana');
  service = await startTestBackend(functions);
  service.backend.setPace(50);
  client = holdToLine(service.reactClient('ana'));
  session = createChatSession(client, (message, place) => sendMessage(client, async () => {}, message, place));
  client.watchQuery(api.threads.listForCurrentUser, {}).onUpdate(() => {});
  await client.query(api.threads.listForCurrentUser, {});
});
afterEach(async () => {
  vi.restoreAllMocks();
  forgetUser();
  await service.close();
});

const elsewhere = (name: string, args: object) =>
  expect(service.backend.mutation(name, args as never, { account: 'ana', origin: '' }).success).toBe(true);

/** Follows the open thread as its screen does. */
async function follow() {
  const threadId = session.chat.get().threadId!;
  client.watchQuery(threadApi.messages.listForThread, { threadId }).onUpdate(() => {});
  const rows = () => cachedRows(client, threadId) ?? [];
  await vi.waitFor(() => expect(rows().at(-1)?.status).toBe('complete'));
  return { threadId, rows, said: () => rows().flatMap(({ role, content }) => (role === 'user' ? [content] : [])) };
}

const goOffline = () => loseLine(service, client);

it.each(['a new chat', 'a thread'])('says in %s that a message waits, lets the next one go, and sends both in their order', async (place) => {
  if (place === 'a thread') {
    await session.send({ text: 'echo first' });
    await follow();
  }
  const back = await goOffline();
  const { key } = session.chat.get();
  const one = session.send({ text: 'echo one' });
  await vi.waitFor(() => expect(pendingSendsOf(key).at(-1)?.waits).toBe(true));
  // Nobody writes a reply, so the next message needs neither to steer it nor to wait for its end.
  expect(isRunning(client, key, session.chat.get().threadId)).toBe(false);
  const two = session.send({ text: 'echo two' });
  await back();
  expect(await Promise.all([one, two])).toEqual([true, true]);
  const { rows } = await follow();
  // The second one may steer the reply to the first.
  await vi.waitFor(() => expect(JSON.stringify(rows())).toMatch(/"echo one".*"echo two"/));
  expect(JSON.stringify(rows()).match(/"content":"echo (one|two)"/g)).toHaveLength(2);
  await vi.waitFor(() => expect(outbox.get()).toEqual([]));
});

it('has a message answered by the model that was chosen when it was sent, however long it waits', async () => {
  const choose = (key: string) => noteChoice({ ...ROUTED, auto: false, model: { ...AUTO, key } });
  await session.send({ text: 'echo first' });
  const { rows } = await follow();
  const back = await goOffline();
  choose('maker/one');
  const one = session.send({ text: 'echo one' });
  choose('maker/two');
  await back();
  expect(await one).toBe(true);
  await vi.waitFor(() => expect(rows().at(-1)).toMatchObject({ content: 'one', model: 'maker/one' }), 5000);
});

it('lets no word of a thread go that another device has locked while the line only looked whole', async () => {
  await session.send({ text: 'echo first' });
  const { threadId } = await follow();
  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 60_000);
  const heard = vi.spyOn(service.backend, 'mutation');
  service.sync.stall(1500);
  const sending = session.send({ text: 'echo between us' });
  const ask = { id: 'ask', kind: 'question', questions: [] } as never;
  const answering = answerCodeAsk(client, threadId, ask, { kind: 'question', answers: [{ id: 'who', text: 'between us' }] });
  lockElsewhere(service.backend, threadId);
  await Promise.all([sending, answering]);
  expect(JSON.stringify(heard.mock.calls)).not.toContain('between us');
});

it('sends no word again in a thread that another device has locked since the first try was lost', async () => {
  await session.send({ text: 'echo first' });
  const { threadId } = await follow();
  service.sync.stall(60_000);
  const sending = session.send({ text: 'echo between us' });
  await vi.waitFor(() => expect(outbox.get()).toMatchObject([{ receipt: expect.anything() }]));
  lockElsewhere(service.backend, threadId);
  const heard = vi.spyOn(service.backend, 'mutation');
  service.sync.cut();
  expect(await sending).toBe(false);
  expect(JSON.stringify(heard.mock.calls)).not.toContain('between us');
});

it('gives both messages back that waited for a thread which another device has locked and goes on in', async () => {
  await session.send({ text: 'echo first' });
  const { threadId } = await follow();
  const end = setThreadHost({ say: createSay(client, session) } as ThreadHost);
  const back = await goOffline();
  const waiting = ['echo one', 'echo two'].map((text) => session.send({ text }));
  lockElsewhere(service.backend, threadId);
  elsewhere('lockedThreads:sendLockedMessage', { threadId, content: sealText(randomBytes(32), 'echo three'), model: 'Auto', thinking: false });
  await back();
  expect(await Promise.all(waiting)).toEqual([false, false]);
  expect(outbox.get()).toEqual([]);
  end();
});

it('gives an answer back whose question another device has answered meanwhile', async () => {
  await session.send({ text: 'show question' });
  const { threadId, rows, said } = await follow();
  const { id: messageId } = rows().at(-1) as ServerRow;
  const back = await goOffline();
  const answers = [{ id: 'guests', selected: ['Two'] }];
  const sending = session.send({ text: 'Two', answering: { messageId, answers } });
  elsewhere('messages:sendUserMessage', { threadId, content: 'Eight', options: { model: 'Auto', search: false, thinking: false } });
  elsewhere('messages:answerQuestionPhase', { threadId, messageId, answers: [{ id: 'guests', selected: ['Eight'] }] });
  await back();
  expect(await sending).toBe(false);
  expect(said()).toEqual(['show question', 'Eight']);
  expect(wordsAt(`message ${threadId}`)?.text).toBe('Two');
});
