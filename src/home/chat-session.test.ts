import type { ConvexReactClient } from 'convex/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { endWords, giveBack, wordsAt } from '@/app-state/begun-words';
import type { OutgoingMessage } from '@/foundation/backend/message-parts';
import type { SendPlace } from '@/thread-data/message-send';
import { showAlert } from '@/platform/alert';
import { pendingSendsOf, type SentTurn } from '@/thread-data/chat-book';
import { endEntry, outbox } from '@/thread-data/outbox';

import { createChatSession, type ChatSession } from './chat-session';

vi.mock('@clerk/expo', () => ({}));
vi.mock('@/platform/alert', () => ({ showAlert: vi.fn() }));

const MESSAGE = { text: 'Hello' };
const turnIn = (threadId: string): SentTurn => ({ threadId, userMessageId: 'u', assistantId: 'a', streamId: 's' });

let session: ChatSession;
/** Of the thread that some screen follows. */
let rows: object[] | undefined;
const mutation = vi.fn(async (_call: unknown, _args: object) => null);
const sendMessage = vi.fn<(message: OutgoingMessage, place: SendPlace) => Promise<SentTurn | null>>();

beforeEach(() => {
  vi.useFakeTimers();
  rows = undefined;
  const client = { mutation, watchQuery: () => ({ localQueryResult: () => rows }) };
  session = createChatSession(client as unknown as ConvexReactClient, sendMessage);
  sendMessage.mockImplementation(async (_, { threadId }) => turnIn(threadId ?? 'made'));
});
afterEach(() => {
  vi.useRealTimers();
  vi.resetAllMocks();
});

async function sent(message: Parameters<ChatSession['send']>[0] = MESSAGE) {
  const result = session.send(message);
  await vi.advanceTimersByTimeAsync(850);
  return result;
}

function answerQuestion(answer: 'Delete' | 'Cancel' | 'dismissed') {
  vi.mocked(showAlert).mockImplementation((_title, _message, buttons, options) => {
    if (answer === 'dismissed') options?.onDismiss?.();
    else buttons?.find(({ text }) => text === answer)?.onPress?.();
  });
}

const FRESH = { key: expect.stringMatching(/^new:/), threadId: null, projectId: null };

it.each<[string, () => unknown, object]>([
  ['open a thread', () => session.openThread('t'), { key: 'thread:t', threadId: 't', projectId: null, temporary: false }],
  ['start a new chat', () => session.startNewChat(), { ...FRESH, temporary: true }],
  ['open a project', () => session.openProject('p'), { ...FRESH, projectId: 'p', temporary: false }],
  ['end being temporary', () => session.toggleTemporary(), { ...FRESH, temporary: false }],
])('a temporary chat is left to %s once the person lets it be deleted', async (_, leave, expected) => {
  await session.toggleTemporary();
  await sent();
  const temporary = session.chat.get();
  for (const answer of ['Cancel', 'dismissed'] as const) {
    answerQuestion(answer);
    await leave();
    expect(session.chat.get()).toBe(temporary);
  }
  expect(mutation).not.toHaveBeenCalled();

  answerQuestion('Delete');
  await leave();
  expect(session.chat.get()).toEqual(expected);
  expect(session.chat.get().key).not.toBe(temporary.key);
  expect(mutation.mock.calls.map(([, args]) => args)).toEqual([{ threadId: 'made' }]);
});

it('deletes a temporary chat without another question for who has agreed to leave it', async () => {
  await session.toggleTemporary();
  await sent();
  await session.openThread('branch', true);
  expect(session.chat.get()).toMatchObject({ threadId: 'branch', temporary: false });
  expect(mutation.mock.calls.map(([, args]) => args)).toEqual([{ threadId: 'made' }]);
  expect(showAlert).not.toHaveBeenCalled();
});

it('opens the project again while a message that begins a chat in it is on its way', async () => {
  await session.openProject('p');
  const { key } = session.chat.get();
  await session.openProject('p');
  expect(session.chat.get().key).toBe(key);
  const sending = sent();
  await session.openProject('p');
  await sending;
  expect(session.chat.get()).toMatchObject({ threadId: null, projectId: 'p' });
  expect(session.chat.get().key).not.toBe(key);
});

it('leaves a project that is deleted, but not a thread that began in it', async () => {
  await session.openProject('p');
  session.forgetProject('other');
  expect(session.chat.get().projectId).toBe('p');
  session.forgetProject('p');
  expect(session.chat.get().projectId).toBeNull();

  await session.openProject('p');
  const sending = sent();
  await sending;
  const chat = session.chat.get();
  session.forgetProject('p');
  expect(session.chat.get()).toBe(chat);
});

it('asks nothing of an empty temporary chat, and opens the open thread again without a change', async () => {
  await session.toggleTemporary();
  expect(session.openThread('t')).toBe('opened');
  const chat = session.chat.get();
  expect(session.openThread('t')).toBe('open');
  expect(session.chat.get()).toBe(chat);
  expect(showAlert).not.toHaveBeenCalled();
});

it('a fresh chat keeps its key when its first message gives it a thread, which is no sooner than the message has landed', async () => {
  const { key } = session.chat.get();
  const result = session.send(MESSAGE);
  await vi.advanceTimersByTimeAsync(849);
  expect(session.chat.get().threadId).toBeNull();
  await vi.advanceTimersByTimeAsync(1);
  expect(await result).toBe(true);
  expect(session.chat.get()).toMatchObject({ key, threadId: 'made' });
  expect(pendingSendsOf(key)).toMatchObject([{ sent: { threadId: 'made' } }]);
});

it.each([false, true])('a chat left during its first send leaves nothing behind (temporary: %s)', async (temporary) => {
  if (temporary) await session.toggleTemporary();
  const { key } = session.chat.get();
  const result = session.send(MESSAGE);
  await session.startNewChat();
  const next = session.chat.get();
  await vi.advanceTimersByTimeAsync(850);
  expect(await result).toBe(true);
  expect(session.chat.get()).toBe(next);
  expect(pendingSendsOf(key)).toEqual([]);
  expect(mutation.mock.calls.map(([, args]) => args)).toEqual(temporary ? [{ threadId: 'made' }] : []);
});

it('opens the thread that a waiting chat has become while the person was asked', async () => {
  const { key } = session.chat.get();
  let arrive: ((turn: SentTurn) => void) | undefined;
  sendMessage.mockReturnValueOnce(new Promise((resolve) => (arrive = resolve)));
  const sending = session.send(MESSAGE);
  await session.toggleTemporary();
  await sent();
  let agree: (() => void) | undefined;
  vi.mocked(showAlert).mockImplementation((_title, _message, buttons) => void (agree = buttons?.at(-1)?.onPress));
  const opening = session.openThread(key);
  arrive?.(turnIn('begun'));
  await sending;
  agree?.();
  await opening;
  expect(session.chat.get()).toMatchObject({ key, threadId: 'begun' });
});

it('brings what has come back to a chat along into the thread that it has become', async () => {
  const { key } = session.chat.get();
  await sent();
  await session.startNewChat();
  giveBack({ at: `message ${key}` }, { text: 'Refused' });
  session.openThread('made');
  expect(wordsAt('message made')?.text).toBe('Refused');
  expect(wordsAt(`message ${key}`)).toBeUndefined();
  endWords('message made');
});

it('holds a message from the first moment on, also in a thread that nobody can be asked about', () => {
  session.openThread('unknown');
  sendMessage.mockReturnValue(new Promise(() => {}));
  void session.send(MESSAGE);
  const [entry] = outbox.get();
  expect(entry).toMatchObject({ text: 'Hello', threadId: 'unknown', path: null });
  endEntry(entry!.id);
});

it('takes a message that failed out of the chat', async () => {
  sendMessage.mockResolvedValue(null);
  expect(await session.send(MESSAGE)).toBe(false);
  expect(pendingSendsOf(session.chat.get().key)).toEqual([]);
});

it('a message that the backend has counts as sent, whatever fails after it', async () => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue();
  const onSent = () => {
    throw new Error('No room');
  };
  expect(await sent({ ...MESSAGE, onSent })).toBe(true);
  expect(session.chat.get().threadId).toBe('made');
  expect(warn).toHaveBeenCalledOnce();
});

it('keeps the words of a locked thread on the phone', async () => {
  session.openThread('t');
  rows = [{ id: 'm', role: 'user', content: '', sealed: true }];
  expect(await session.send(MESSAGE)).toBe(false);
  expect(sendMessage).not.toHaveBeenCalled();
  expect(showAlert).toHaveBeenCalledWith("Couldn't send your message", 'Unlock this thread first.');
});

it('leaves nothing of a message whose thread was rolled back while it was on its way', async () => {
  session.openThread('t');
  const { key } = session.chat.get();
  rows = [{ id: 'before' }];
  await sent();
  expect(pendingSendsOf(key)).toEqual([]);
  rows = [{ id: 'before' }, { id: 'u' }];
  await sent();
  expect(pendingSendsOf(key)).toHaveLength(1);
});
