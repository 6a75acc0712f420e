import type { ConvexReactClient } from 'convex/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { setValueSaver } from '@/app-state/hurry-values';
import { api } from '@/foundation/backend/api';
import type { SentAttachment } from '@/foundation/backend/message-parts';
import { heldAnswer } from '@/foundation/backend/held-answer';
import { holdToLine } from '@/foundation/backend/line';
import { threadApi } from '@/foundation/backend/thread-api';
import { wishes } from '@/foundation/backend/wishes';
import { forgetUser } from '@/foundation/forget-user';
import { forgetKeptValues, keepValue } from '@/foundation/kept-values';
import { lastingFiles } from '@/platform/files';
import { randomId } from '@/platform/random-id';

import { startTestBackend } from '../../service/backend/testing';
import { functions } from '../../service/functions';
import { OPTIONS, pastGate, say } from '../../tests/say';
import { saveValues } from './block-values';
import { cachedRows } from './cached-rows';
import { bookOf, chatKeyOf } from './chat-book';
import { settleLeftBehind, takeUpLeftBehind } from './left-behind';
import { mergeRows } from './merge-rows';
import { editMessage } from './message-edit';
import { endEntry, outbox, putAside, putInOutbox, type OutboxEntry, type ValueChange, type Waiting } from './outbox';
import { plainMutation } from './plain-calls';
import { queueApi } from './queue-api';
import { wishToStop } from './stop-wish';
import { waitingChats } from './waiting-chats';
import { onTheirWay, removeWaiting, type WrittenIn } from './while-replying';
import { withEdits } from './with-edits';

vi.mock('@clerk/expo', () => ({ getClerkInstance: () => ({ user: { id: 'ana' } }) }));

let service: Awaited<ReturnType<typeof startTestBackend>>;
let client: ConvexReactClient;
beforeEach(async () => {
  service = await startTestBackend(functions);
  service.backend.setPace(50);
  client = holdToLine(service.reactClient('ana'));
});
afterEach(async () => {
  forgetUser();
  forgetKeptValues();
  localStorage.clear();
  await service.close();
});

const fileOf = (id: string): SentAttachment => ({ id, name: `${id}.pdf`, size: 3, type: 'application/pdf' });
const kept = () => lastingFiles.list('outbox-v1/ana');
const asksBeforeClosing = () => !window.dispatchEvent(new Event('beforeunload', { cancelable: true }));

const send = (content: string, threadId?: string, attachments: SentAttachment[] = []) =>
  say(client, content, { threadId, attachments });

/** A thread on screen, which has answered. */
async function openThread(content: string, attachments?: SentAttachment[]) {
  const { threadId, userMessageId, assistantId } = await send(content, undefined, attachments);
  client.watchQuery(api.messages.listForThread, { threadId }).onUpdate(() => {});
  const rows = () => cachedRows(client, threadId) ?? [];
  await vi.waitFor(() => expect(rows().at(-1)).toMatchObject({ status: 'complete' }));
  return { threadId, userMessageId, assistantId, texts: () => rows().map((row) => row.content) };
}

/** What a run of the app leaves behind as it closes over a message. */
function closeOver(threadId: string | null, text: string, attachments: SentAttachment[] = [], more: Partial<OutboxEntry> = {}) {
  const id = randomId();
  lastingFiles.write(`outbox-v1/ana/${id}`, JSON.stringify({ id, madeAt: Date.now(), kind: 'message', threadId, text, attachments, ...more }));
}

/** The same when the message has arrived, and only the answer was lost. */
async function closeOverArrived(threadId: string | null, text: string, attachments: SentAttachment[] = []) {
  const receipt = nextReceipt();
  await send(text, threadId ?? undefined, attachments);
  closeOver(threadId, text, attachments, { receipt });
}

/** Of the next call. */
function nextReceipt() {
  const { sessionId, nextRequestId } = (client as unknown as { sync: { sessionId: string; nextRequestId: number } }).sync;
  return { session: sessionId, number: nextRequestId };
}

/** The next start. Gives what comes back. */
async function nextStart(owner = 'ana') {
  const back: [Waiting][] = [];
  settleLeftBehind(client, owner, (entry) => void back.push([entry]));
  // Each is claimed first.
  await new Promise((resolve) => setTimeout(resolve, 50));
  await vi.waitFor(() => expect(outbox.get()).toEqual([]));
  return back;
}

it('gives back what never left, and not the same words that have arrived', async () => {
  const { threadId } = await openThread('echo go on', [fileOf('one')]);
  await closeOverArrived(threadId, 'echo go on');
  closeOver(threadId, 'echo go on', [fileOf('two')]);
  const back = await nextStart();
  expect(back.map(([{ attachments }]) => attachments)).toEqual([[fileOf('two')]]);
  expect(kept()).toEqual([]);
});

it('finds the thread that a first message has begun', async () => {
  await openThread('echo hello');
  client.watchQuery(api.threads.listForCurrentUser, {}).onUpdate(() => {});
  await client.query(api.threads.listForCurrentUser, {});
  closeOver(null, 'echo hello', [], { projectId: 'p' });
  expect(await nextStart()).toMatchObject([[{ text: 'echo hello', threadId: null, projectId: 'p' }]]);
  outbox.get().forEach(({ id }) => endEntry(id));

  await closeOverArrived(null, 'echo hello');
  expect(await nextStart()).toEqual([]);
  expect(kept()).toEqual([]);
});

it('gives back to a new chat what its thread is gone for', async () => {
  const { threadId } = await openThread('echo hello');
  closeOver(threadId, 'echo hello');
  const left = { message: 'Old', steer: 'Shorter', edit: 'Changed', answers: 'Guests: Two' };
  for (const [kind, text] of Object.entries(left)) {
    closeOver('gone', text, [], { kind: kind as 'message', messageId: 'old', ...(kind === 'answers' && { answers: [{ id: 'guests', selected: ['Two'] }] }) });
  }
  vi.spyOn(console, 'warn').mockReturnValue();
  const back = await nextStart();
  expect(back.map(([{ kind, threadId: to, text }]) => [kind, to, text]).sort()).toEqual([
    ['message', threadId, 'echo hello'],
    ...['Changed', 'Old', 'Shorter', 'Two'].map((text) => ['message', null, text]),
  ].sort());
  vi.restoreAllMocks();
});

it('gives back the newest first, as each goes before the words that stand there', async () => {
  for (const text of ['one', 'two', 'three', 'four']) {
    closeOver(null, text);
    await new Promise((resolve) => setTimeout(resolve, 2));
  }
  expect((await nextStart()).map(([{ text }]) => text)).toEqual(['four', 'three', 'two', 'one']);
});

it('takes back what had left when the person wanted it back', async () => {
  const { threadId } = await openThread('echo hello');
  service.backend.setPace(0);
  await send('show long', threadId);
  closeOver(threadId, 'echo unwanted', [], { kind: 'queue', takenBack: true, receipt: nextReceipt() });
  await client.mutation(pastGate(queueApi.enqueue), { threadId, content: 'echo unwanted', options: OPTIONS });
  expect(await nextStart()).toEqual([]);
  expect(await client.query(queueApi.listForThread, { threadId })).toEqual([]);
});

it('makes an edit whole, unless another device has changed or deleted the message since', async () => {
  const { threadId, userMessageId, texts } = await openThread('echo one');
  const edit = { kind: 'edit', messageId: userMessageId } as const;
  closeOver(threadId, 'echo two', [], { ...edit, former: 'echo one' });
  expect(await nextStart()).toEqual([]);
  await vi.waitFor(() => expect(texts()).toEqual(['echo two', 'two']));

  closeOver(threadId, 'echo three', [], { ...edit, former: 'echo one' });
  expect(await nextStart()).toMatchObject([[{ text: 'echo three', messageId: userMessageId }]]);
  expect(texts()[0]).toBe('echo two');

  closeOver(threadId, 'echo four', [], { ...edit, messageId: 'deleted', former: 'echo one' });
  expect(await nextStart()).toMatchObject([[{ text: 'echo four' }]]);
});

it('gives an answer back as a message once its question is answered', async () => {
  const { threadId, assistantId: messageId } = await openThread('show question');
  const answers = [{ id: 'guests', selected: ['Two'] }];
  const left = { kind: 'answers', messageId, answers } as const;
  closeOver(threadId, 'Guests: Two', [], left);
  expect(await nextStart()).toMatchObject([[{ kind: 'answers' }]]);
  outbox.get().forEach(({ id }) => endEntry(id));

  closeOver(threadId, 'Guests: Two', [], left);
  await client.mutation(pastGate(threadApi.messages.answerQuestionPhase), { threadId, messageId, answers: [{ id: 'guests', selected: ['Eight'] }] });
  expect(await nextStart()).toMatchObject([[{ kind: 'message', text: 'Two', threadId }]]);
});

it('asks anew once the line is back about what a closed tab has left', async () => {
  const { threadId, userMessageId, texts } = await openThread('echo one');
  await closeOverArrived(threadId, 'echo two');
  const refuse = vi.spyOn(service.sync, 'accept').mockImplementation((socket) => socket.close());
  service.sync.cut();
  await vi.waitFor(() => expect(client.connectionState().isWebSocketConnected).toBe(false));
  closeOver(threadId, 'echo three', [], { kind: 'edit', messageId: userMessageId, former: 'echo one' });
  const run = (name: string, args: object) =>
    expect(service.backend.mutation(`messages:${name}`, { threadId, ...args }, { account: 'ana', origin: '' }).success).toBe(true);
  run('updateUserMessage', { messageId: userMessageId, content: 'echo five' });
  const back = nextStart();
  refuse.mockRestore();
  window.dispatchEvent(new Event('online'));
  expect(await back).toMatchObject([[{ text: 'echo three' }]]);
  expect(texts()[0]).toBe('echo five');
});

it('saves no left edit over what the person has made of the message since', async () => {
  const { threadId, userMessageId, texts } = await openThread('echo one');
  closeOver(threadId, 'echo two', [], { kind: 'edit', messageId: userMessageId, former: 'echo one' });
  let edited: Promise<unknown> | undefined;
  vi.spyOn(client, 'query').mockImplementationOnce(async () => {
    const rows = cachedRows(client, threadId);
    edited = editMessage(client, { threadId, messageId: userMessageId, content: 'echo three', over: 'echo two' });
    return rows;
  });
  expect(await nextStart()).toEqual([]);
  expect(await edited).toBe(true);
  await vi.waitFor(() => expect(texts()).toEqual(['echo three', 'three']));
  expect(kept()).toEqual([]);
});

it('keeps nothing in the clear of a thread that another device has locked', async () => {
  const { threadId } = await openThread('echo hello');
  closeOver(threadId, 'A secret');
  keepValue('threads', 'ana', [{ id: threadId, title: '', createdAt: 1, updatedAt: 1, locked: true }]);
  expect(await nextStart()).toHaveLength(1);
  expect(kept()).toEqual([]);
});

it('has nothing for another person', async () => {
  closeOver(null, 'Secret');
  expect(await nextStart('ben')).toEqual([]);
  expect((await nextStart()).map(([{ text }]) => text)).toEqual(['Secret']);
});

it('survives a sign-out, and whatever settles after it, unless it may not be kept', async () => {
  const id = putInOutbox({ kind: 'message', threadId: null, text: 'Waits', attachments: [] }, { isKept: true });
  expect(asksBeforeClosing()).toBe(false);
  putInOutbox({ kind: 'message', threadId: null, text: 'Temporary', attachments: [] }, { isKept: false });
  expect(asksBeforeClosing()).toBe(true);
  forgetUser();
  expect(outbox.get()).toEqual([]);
  endEntry(id);
  putAside(id);
  expect((await nextStart()).map(([{ text }]) => text)).toEqual(['Waits']);
});

it('gives back an edit that the backend refuses', async () => {
  const { threadId, userMessageId } = await openThread('echo one');
  closeOver(threadId, 'echo two', [], { kind: 'edit', messageId: userMessageId, former: 'echo one' });
  service.backend.switches.setTrap({ kind: 'fail', call: 'messages.updateUserMessage', words: 'Too long' });
  expect(await nextStart()).toMatchObject([[{ kind: 'edit', text: 'echo two' }]]);
});

it('saves what was set in a reply, unless that has been written anew', async () => {
  const { threadId, assistantId } = await openThread('echo one');
  const saved = async () =>
    ((await client.query(threadApi.uiState.listForThread, { threadId })) as { value: unknown }[]).map(({ value }) => value);
  const reply = { threadId, messageId: assistantId };
  const change = (control: string, value: unknown) => ({ control, kind: 'toggle', block: 0, value });
  const leave = (streamId?: string) =>
    closeOver(threadId, '', [], { kind: 'values', messageId: assistantId, streamId, changes: [change('a', 1), change('b', 1)] });

  leave(cachedRows(client, threadId)?.at(-1)?.streamId);
  const isTakenOver = new Promise<void>((resolve) => outbox.subscribe(resolve));
  const settled = nextStart();
  await isTakenOver;
  // What is set meanwhile is newer.
  await saveValues(client, reply, [change('b', 2)]);
  expect(await settled).toEqual([]);
  expect(await saved()).toEqual([1, 2]);

  leave('another');
  expect(await nextStart()).toEqual([]);
  expect(await saved()).toEqual([1, 2]);
  expect(kept()).toEqual([]);
});

it('tries what could not be saved once more: with what is set next, and at the next start', async () => {
  const { threadId, assistantId } = await openThread('echo one');
  client.watchQuery(api.threads.listForCurrentUser, {}).onUpdate(() => {});
  await client.query(api.threads.listForCurrentUser, {});
  client.watchQuery(threadApi.uiState.listForThread, { threadId }).onUpdate(() => {});
  await client.query(threadApi.uiState.listForThread, { threadId });
  const set = (control: string, value: unknown) =>
    saveValues(client, { threadId, messageId: assistantId }, [{ control, kind: 'toggle', block: 0, value } as ValueChange]);
  const saved = async () =>
    ((await client.query(threadApi.uiState.listForThread, { threadId })) as { value: unknown }[]).map(({ value }) => value);
  const fail = () => service.backend.switches.setTrap({ kind: 'fail', call: 'uiState.save', words: 'Server Error' });
  fail();
  await expect(set('a', 1)).rejects.toThrow();
  await set('b', 1);
  await vi.waitFor(async () => expect(await saved()).toEqual([1, 1]));
  expect(kept()).toEqual([]);

  fail();
  await expect(set('a', 2)).rejects.toThrow();
  forgetUser();
  await nextStart();
  expect(await saved()).toEqual([2, 1]);
  expect(kept()).toEqual([]);

  // What another device sets meanwhile is newer.
  fail();
  await expect(set('a', 3)).rejects.toThrow();
  forgetUser();
  const changes = [{ control: 'a', kind: 'toggle', block: 0, value: 5 }];
  await client.mutation(pastGate(threadApi.uiState.save), { threadId, messageId: assistantId, changes });
  await nextStart();
  expect(await saved()).toEqual([5, 1]);
});

it('saves what was set as the line went over the next one, and gives up what its thread is gone for', async () => {
  const { threadId, assistantId } = await openThread('echo one');
  const set = (value: number) => saveValues(client, { threadId, messageId: assistantId }, [{ control: 'a', kind: 'toggle', block: 0, value } as ValueChange]);
  const refuse = vi.spyOn(service.sync, 'accept').mockImplementation((socket) => socket.close());
  service.backend.switches.setTrap({ kind: 'cut', call: 'uiState.save', when: 'before' });
  const saving = set(1);
  await vi.waitFor(() => expect(client.connectionState().isWebSocketConnected).toBe(false));
  refuse.mockRestore();
  window.dispatchEvent(new Event('online'));
  expect(await saving).toEqual({ saved: 1 });
  expect(await client.query(threadApi.uiState.listForThread, { threadId })).toMatchObject([{ value: 1 }]);

  service.backend.mutation('threads:deleteThread', { threadId }, { account: 'ana', origin: '' });
  await expect(set(2)).rejects.toThrow('not found');
  expect(outbox.get()).toEqual([]);
});

it.each([
  ['', false],
  [', also when the browser hears late of its network', true],
])('saves nothing over what another device has set without a connection here, and lets no message overtake it%s', async (_, isLate) => {
  const { threadId, assistantId, texts } = await openThread('echo one');
  const follow = { threadId };
  client.watchQuery(threadApi.uiState.listForThread, follow).onUpdate(() => {});
  await client.query(threadApi.uiState.listForThread, follow);
  const change = (control: string, value: number) => ({ control, kind: 'toggle', block: 0, value });
  const set = (control: string, value: number) => saveValues(client, { threadId, messageId: assistantId }, [change(control, value)]);
  await set('a', 1);

  const refuse = vi.spyOn(service.sync, 'accept').mockImplementation((socket) => socket.close());
  service.sync.cut();
  await vi.waitFor(() => expect(client.connectionState().isWebSocketConnected).toBe(false));
  const calls = vi.spyOn(service.backend, 'mutation');
  const saving = [set('a', 2), set('b', 2), set('b', 3)];
  const sending = plainMutation(client, threadId, api.messages.sendUserMessage, { threadId, content: 'echo two', attachments: [], options: OPTIONS });
  const elsewhere = { threadId, messageId: assistantId, changes: [change('a', 5)] };
  expect(service.backend.mutation('uiState:save', elsewhere, { account: 'ana', origin: '' }).success).toBe(true);
  const onLine = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(!isLate);
  refuse.mockRestore();
  if (isLate) await vi.waitFor(() => expect(heldAnswer(client, threadApi.uiState.listForThread, follow)).toContainEqual(expect.objectContaining({ value: 5 })));
  onLine.mockRestore();
  window.dispatchEvent(new Event('online'));
  await Promise.all([...saving, sending]);
  // Empty ones only find out whether the line carries.
  const told = calls.mock.calls.filter(([, args]) => !JSON.stringify(args).includes('"changes":[]'));
  expect(told.map(([path]) => path)).toEqual(['uiState:save', 'uiState:save', 'messages:sendUserMessage']);
  const saved = (await client.query(threadApi.uiState.listForThread, follow)) as { value: unknown }[];
  expect(saved.map(({ value }) => value)).toEqual([5, 3]);
  expect(texts()).toContain('echo two');
  expect(kept()).toEqual([]);
});

it('saves nothing over what another device has set while the line stood and carried nothing', async () => {
  const { threadId, assistantId } = await openThread('echo one');
  client.watchQuery(threadApi.uiState.listForThread, { threadId }).onUpdate(() => {});
  await client.query(threadApi.uiState.listForThread, { threadId });
  const change = (control: string, value: number) => ({ control, kind: 'toggle', block: 0, value });
  const set = (control: string, value: number) => saveValues(client, { threadId, messageId: assistantId }, [change(control, value)]);
  await set('a', 1);

  service.sync.stall(300);
  const saving = [set('a', 2), set('b', 2)];
  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 10_000);
  const elsewhere = { threadId, messageId: assistantId, changes: [change('a', 5)] };
  service.backend.mutation('uiState:save', elsewhere, { account: 'ana', origin: '' });
  await Promise.all(saving);
  vi.restoreAllMocks();
  const saved = (await client.query(threadApi.uiState.listForThread, { threadId })) as { value: unknown }[];
  expect(saved.map(({ value }) => value)).toEqual([5, 2]);
});

it('saves what was set in two blocks of a reply when one save hurries the other', async () => {
  const { threadId, assistantId } = await openThread('echo one');
  const set = (block: number) =>
    saveValues(client, { threadId, messageId: assistantId }, [{ control: 'a', kind: 'toggle', block, value: block } as ValueChange]);
  const hurried = new Promise((resolve) =>
    setValueSaver(() => {
      setValueSaver(() => {});
      resolve(set(2));
    }),
  );
  const { mutation } = client;
  let late = 0;
  // Each answer comes by itself.
  vi.spyOn(client, 'mutation').mockImplementation(async (...call) => {
    late += 20;
    const [answer] = await Promise.all([mutation.apply(client, call), new Promise((resolve) => setTimeout(resolve, late))]);
    return answer;
  });
  await Promise.all([set(1), hurried]);
  const saved = (await client.query(threadApi.uiState.listForThread, { threadId })) as { value: unknown }[];
  expect(saved.map(({ value }) => value)).toEqual([1, 2]);
});

it('shows at once without a connection that a reply was stopped in which something was set', async () => {
  const { threadId } = await openThread('echo one');
  service.backend.setPace(0);
  const { assistantId: messageId } = await send('show long', threadId);
  await vi.waitFor(() => expect(cachedRows(client, threadId)?.at(-1)?.id).toBe(messageId));
  vi.spyOn(service.sync, 'accept').mockImplementation((socket) => socket.close());
  service.sync.cut();
  await vi.waitFor(() => expect(client.connectionState().isWebSocketConnected).toBe(false));
  void saveValues(client, { threadId, messageId }, [{ control: 'a', block: 0, value: 1 }]);
  wishToStop(client, { threadId, messageId, content: 'one' });
  expect(cachedRows(client, threadId)?.at(-1)).toMatchObject({ status: 'stopped' });
});

it.each([
  ['stops a reply that still runs when the line is back', 0, { status: 'stopped', content: 'half' }],
  ['leaves a reply whole that has ended before its stop could arrive', 50, { status: 'complete', content: expect.stringContaining('lighthouse') }],
])('%s', async (_, pace, expected) => {
  const { threadId } = await openThread('echo one');
  service.backend.setPace(0);
  const { assistantId } = await send('show long', threadId);
  const reply = () => cachedRows(client, threadId)?.find(({ id }) => id === assistantId);
  await vi.waitFor(() => expect(reply()).toBeDefined());
  const refuse = vi.spyOn(service.sync, 'accept').mockImplementation((socket) => socket.close());
  service.sync.cut();
  await vi.waitFor(() => expect(client.connectionState().isWebSocketConnected).toBe(false));
  wishToStop(client, { threadId, messageId: assistantId, content: 'half' });
  expect(reply()).toMatchObject({ status: 'stopped', content: 'half' });
  const next = plainMutation(client, threadId, api.messages.sendUserMessage, { threadId, content: 'echo two', attachments: [], options: OPTIONS });

  service.backend.setPace(pace);
  const there = () => service.backend.query('messages:listForThread', { threadId }, { account: 'ana', origin: '' }).outcome;
  const ended = { value: expect.arrayContaining([expect.objectContaining({ id: assistantId, status: 'complete' })]) };
  if (pace > 0) await vi.waitFor(() => expect(there()).toMatchObject(ended), 10_000);
  refuse.mockRestore();
  window.dispatchEvent(new Event('online'));
  await next;
  expect(reply()).toMatchObject(expected);
});

it('goes on showing a stop that was taken back with its line, and makes it over the next one', async () => {
  const { threadId } = await openThread('echo one');
  service.backend.setPace(0);
  const { assistantId: messageId } = await send('show long', threadId);
  const status = () => cachedRows(client, threadId)?.find(({ id }) => id === messageId)?.status;
  await vi.waitFor(() => expect(status()).toBe('thinking'));
  service.sync.stall(60_000);
  wishToStop(client, { threadId, messageId, content: '' });
  const refuse = vi.spyOn(service.sync, 'accept').mockImplementation((socket) => socket.close());
  service.sync.cut();
  await new Promise((resolve) => setTimeout(resolve, 5500));
  expect(status()).toBe('stopped');
  refuse.mockRestore();
  window.dispatchEvent(new Event('online'));
  await vi.waitFor(() => expect(wishes.get()).toEqual([]));
  const there = service.backend.query('messages:listForThread', { threadId }, { account: 'ana', origin: '' }).outcome;
  expect(there).toMatchObject({ value: expect.arrayContaining([expect.objectContaining({ id: messageId, status: 'stopped' })]) });
});

it.each([
  ['saves an edit', undefined, ['echo two', 'two']],
  ['gives back an edit that another device has overtaken', 'echo three', ['echo three', 'one']],
])('%s that was made in a thread opened without a line', async (_, elsewhere, expected) => {
  const { threadId, userMessageId, texts } = await openThread('echo one');
  const copy = cachedRows(client, threadId);
  const late = holdToLine(service.reactClient('ana'));
  const refuse = vi.spyOn(service.sync, 'accept').mockImplementation((socket) => socket.close());
  service.sync.cut();
  await vi.waitFor(() => expect(late.connectionState().isWebSocketConnected).toBe(false));
  mergeRows(bookOf(chatKeyOf(threadId)), { server: copy, pending: [], paints: () => false, previewOf: () => undefined });
  const saved = editMessage(late, { threadId, messageId: userMessageId, content: 'echo two', over: 'echo one' });
  if (elsewhere !== undefined) {
    const changed = service.backend.mutation('messages:updateUserMessage', { threadId, messageId: userMessageId, content: elsewhere }, { account: 'ana', origin: '' });
    expect(changed.success).toBe(true);
  }
  refuse.mockRestore();
  window.dispatchEvent(new Event('online'));
  expect(await saved).toBe(elsewhere ?? true);
  await vi.waitFor(() => expect(texts()).toEqual(expected));
});

it('shows what was left until somebody can be asked about it', async () => {
  const { threadId, userMessageId } = await openThread('echo one');
  closeOver(threadId, 'echo two');
  closeOver(threadId, 'echo three', [], { kind: 'edit', messageId: userMessageId, former: 'echo one' });
  closeOver(null, 'echo four', [], { projectId: 'p' });
  takeUpLeftBehind('ana');
  await vi.waitFor(() => expect(outbox.get()).toHaveLength(3));
  const waiting = (chat: WrittenIn) => onTheirWay(outbox.get(), chat).map(({ content, isUnsent }) => [content, isUnsent]);
  expect(waiting({ threadId })).toEqual([['echo two', true]]);
  expect(waiting({ threadId: null, projectId: 'p' })).toEqual([['echo four', true]]);
  expect(waiting({ threadId: null })).toEqual([]);
  expect(waitingChats(outbox.get(), [])).toMatchObject([{ text: 'echo four', waits: 'back' }]);
  expect(withEdits(cachedRows(client, threadId) ?? [], outbox.get())[0]?.content).toBe('echo three');

  const unwanted = onTheirWay(outbox.get(), { threadId })[0]!;
  await removeWaiting(client, threadId, unwanted.id);
  expect(waiting({ threadId })).toEqual([]);
  expect((await nextStart()).map(([{ text }]) => text)).toEqual(['echo four']);
  expect(kept()).toEqual([]);
});
