import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import type { ServerRow } from '@/message/server-row';

import {
  beginSend,
  bookOf,
  dropSend,
  failSend,
  isLocalId,
  pendingSendsOf,
  settleSend,
  stopSendsUnderWay,
  watchChat,
} from './chat-book';
import { mergeRows } from './merge-rows';

let chat = '';
let chats = 0;
beforeEach(() => {
  vi.useFakeTimers({ now: 900 });
  chat = `chat ${(chats += 1)}`;
});
afterEach(() => void vi.useRealTimers());

const TURN = { threadId: 't', userMessageId: 'u', assistantId: 'a', streamId: 's' };
const message = (id: string, createdAt = 1000): ServerRow => ({ id, role: 'user', content: id, createdAt });
const reply = (id: string, fields: Partial<ServerRow> = {}): ServerRow => ({
  id,
  role: 'assistant',
  content: '',
  createdAt: 1000,
  status: 'thinking',
  streamId: 's',
  ...fields,
});
const merge = (server?: ServerRow[]) =>
  mergeRows(bookOf(chat), {
    server,
    pending: pendingSendsOf(chat),
    paints: undefined,
    previewOf: (id) => bookOf(chat).previews.get(id),
  });
const send = (more: Partial<Parameters<typeof beginSend>[1]> = {}) =>
  beginSend(chat, { text: ' hello ', attachments: [], ...more });

it('hands a message being sent over to its server rows without a jump', () => {
  const old = [message('old')];
  merge(old);
  const { localId, replyLocalId } = send();
  const placed = merge(old).rows;
  expect(placed.slice(1)).toEqual([
    {
      key: localId,
      message: { id: localId, role: 'user', content: 'hello', createdAt: 1001 },
      streamId: null,
      pending: 'sending',
    },
    {
      key: replyLocalId,
      message: { id: replyLocalId, role: 'assistant', content: '', createdAt: 1002, status: 'thinking', phases: [] },
      streamId: null,
      pending: 'sending',
    },
  ]);

  // Its rows may come before the answer to the send: nobody knows yet whose they are.
  const withMessage = [...old, message('u', 1001)];
  expect(merge(withMessage).rows).toEqual(placed);
  settleSend(chat, localId, TURN);
  const half = merge(withMessage);
  expect(half.rows.map(({ key, message: { id }, pending, streamId }) => [key, id, pending, streamId])).toEqual([
    ['old', 'old', undefined, null],
    [localId, 'u', undefined, null],
    [replyLocalId, 'a', 'sending', 's'],
  ]);
  expect(half.echoed).toEqual([]);

  const whole = merge([...withMessage, reply('a')]);
  expect(whole.rows.map(({ key }) => key)).toEqual(['old', localId, replyLocalId]);
  expect(whole.echoed).toEqual([localId]);
  dropSend(chat, localId);
  expect(merge([...withMessage, reply('a')]).rows).toBe(whole.rows);
});

it('gives a reply that is written again a new key', () => {
  merge([reply('a', { streamId: 'one' })]);
  expect(merge([reply('a', { streamId: 'two' })]).rows[0]?.key).toBe('a:two');
  expect(merge([reply('a', { streamId: 'two', status: 'complete' })]).rows[0]?.key).toBe('a:two');
});

it('replaces only the row that changed', () => {
  const rows = (last: string) =>
    Array.from({ length: 500 }, (_, index) => reply(`${index}`, { content: index === 499 ? last : 'x' }));
  const before = merge(rows('a')).rows;
  expect(merge(rows('a')).rows).toBe(before);
  const after = merge(rows('ab')).rows;
  expect(after.filter((row, index) => row !== before[index])).toEqual([after[499]]);
});

it('a send in a chat not seen yet holds every server row back until it settles', () => {
  const { localId } = send();
  expect(merge([message('old')]).rows).toHaveLength(2);
  settleSend(chat, localId, TURN);
  expect(merge([message('old')]).rows).toHaveLength(3);
});

it('stops a send at once when it has settled, else as soon as it does', () => {
  const stop = vi.fn();
  const [settled, underWay, failing] = [send(), send(), send()];
  settleSend(chat, settled.localId, TURN);
  expect(stopSendsUnderWay(chat, stop)).toBe(true);
  expect(stop).toHaveBeenCalledTimes(1);
  expect(
    merge().rows.filter(({ message }) => message.role === 'assistant' && message.status === 'stopped'),
  ).toHaveLength(3);
  failSend(chat, failing.localId);
  for (let again = 0; again < 2; again += 1)
    settleSend(chat, underWay.localId, { ...TURN, userMessageId: 'u2', assistantId: 'a2' });
  expect(stop).toHaveBeenCalledTimes(2);
  expect(stop).toHaveBeenLastCalledWith(expect.objectContaining({ assistantId: 'a2' }));
  expect(merge().rows.every(({ streamId }) => streamId === null)).toBe(true);
  expect(stopSendsUnderWay(chat, stop)).toBe(false);
});

it('shows the sent file until a failed send takes it away', () => {
  const attachments = [{ id: 'f', name: 'f', size: 1, type: 'image/png', url: 'file:///f' }];
  const [kept, failed] = [send({ attachments }), send({ attachments: [{ ...attachments[0]!, id: 'g' }] })];
  settleSend(chat, kept.localId, TURN);
  dropSend(chat, kept.localId);
  failSend(chat, failed.localId);
  const row: ServerRow = {
    ...message('u'),
    attachments: attachments.map((file) => ({ ...file, url: 'https://stored' })),
  };
  expect(merge([row]).rows[0]?.message).toMatchObject({ attachments: [{ url: 'file:///f' }] });
  expect(bookOf(chat).previews.has('g')).toBe(false);
});

it('shows a question as answered while its answers are being sent', () => {
  const asking = reply('q', {
    status: 'complete',
    phases: [{ kind: 'question', questions: [{ id: 'a', prompt: 'b', type: 'text' }] }],
  });
  merge([asking]);
  send({ answering: { messageId: 'q', answers: [{ id: 'a', text: 'yes' }] } });
  const [answered] = merge([asking]).rows;
  expect(answered?.message).toMatchObject({ phases: [{ answered: true, answers: [{ text: 'yes' }] }] });
  expect(merge([{ ...asking }, reply('x')]).rows[0]).toBe(answered);
});

it('keeps the books of chats in use, and the sends of a screen that is only drawn anew', () => {
  const { localId } = send();
  expect(isLocalId(localId)).toBe(true);
  const book = bookOf(chat);
  for (let index = 0; index < 20; index += 1) watchChat(`${chat}.${index}`)();
  expect(bookOf(chat)).toBe(book);

  const leave = watchChat(chat);
  settleSend(chat, localId, TURN);
  leave();
  const leaveAgain = watchChat(chat);
  vi.runAllTimers();
  expect(pendingSendsOf(chat)).toHaveLength(1);
  leaveAgain();
  vi.runAllTimers();
  expect(pendingSendsOf(chat)).toHaveLength(0);
  for (let index = 0; index < 20; index += 1) watchChat(`${chat}.${index}`)();
  expect(bookOf(chat)).not.toBe(book);
});
