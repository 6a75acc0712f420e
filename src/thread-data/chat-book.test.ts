import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { forgetUser } from '@/foundation/forget-user';
import { localFile } from '@/platform/local-file';

import {
  beginSend,
  bookOf,
  dropSend,
  failSend,
  pendingSendsOf,
  settleSend,
  stopSendsUnderWay,
  watchChat,
  type SentTurn,
} from './chat-book';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

let chats = 0;
const newChat = () => `new:${(chats += 1)}`;
const turn = (name: string): SentTurn => ({
  threadId: 't',
  userMessageId: `u${name}`,
  assistantId: `a${name}`,
  streamId: `s${name}`,
});
const picture = { id: 'p', name: 'p.png', size: 1, type: 'image/png', url: 'file:///p.png' };
const begin = (chat: string) => beginSend(chat, { text: 'hello', attachments: [picture] });

it('stops a send at once, or as soon as the backend has it', () => {
  const chat = newChat();
  const [settled, settling, failing] = [begin(chat), begin(chat), begin(chat)];
  settleSend(chat, settled.localId, turn('1'));
  const stop = vi.fn();
  expect(stopSendsUnderWay(chat, stop)).toBe(true);
  expect(stopSendsUnderWay(chat, stop)).toBe(false);
  expect(stop.mock.calls).toEqual([[turn('1')]]);

  settleSend(chat, settling.localId, turn('2'));
  settleSend(chat, settling.localId, turn('3'));
  failSend(chat, failing.localId);
  settleSend(chat, failing.localId, turn('4'));
  expect(stop.mock.calls).toEqual([[turn('1')], [turn('2')]]);
  expect(pendingSendsOf(chat).map(({ sent, stopped }) => [sent?.streamId, stopped])).toEqual([
    ['s1', true],
    ['s2', true],
  ]);
});

it('goes on showing the local files of what was sent, and not of what failed', () => {
  const chat = newChat();
  dropSend(chat, begin(chat).localId);
  expect(bookOf(chat).previews.get('p')).toBe(picture.url);
  failSend(chat, begin(chat).localId);
  expect(bookOf(chat).previews.size).toBe(0);
});

it('lets settled sends go with the last transcript, unless it comes back at once', () => {
  const chat = newChat();
  const release = watchChat(chat);
  settleSend(chat, begin(chat).localId, turn('1'));
  const underWay = begin(chat);
  release();
  const releaseAgain = watchChat(chat);
  vi.runAllTimers();
  expect(pendingSendsOf(chat)).toHaveLength(2);
  releaseAgain();
  vi.runAllTimers();
  expect(pendingSendsOf(chat)).toEqual([underWay]);
});

it('remembers the chats used last and every chat in use', () => {
  const [sending, watched, idle] = [newChat(), newChat(), newChat()];
  begin(sending);
  watchChat(watched);
  const books = [sending, watched, idle].map(bookOf);
  for (let count = 0; count < 12; count += 1) watchChat(newChat())();
  expect([sending, watched, idle].map((chat, index) => bookOf(chat) === books[index])).toEqual([true, true, false]);
});

it('deletes the files that were sent when another chat is opened long after, and with the person who sent them', () => {
  forgetUser();
  const remove = vi.spyOn(localFile, 'remove').mockReturnValue();
  const sendFile = (url: string) => {
    const chat = newChat();
    dropSend(chat, beginSend(chat, { text: '', attachments: [{ ...picture, url }] }).localId);
  };
  sendFile('blob:first');
  for (let count = 0; count < 12; count += 1) bookOf(newChat());
  expect(remove).not.toHaveBeenCalled();
  watchChat(newChat());
  sendFile('blob:second');
  forgetUser();
  expect(remove.mock.calls).toEqual([['blob:first'], ['blob:second']]);
});
