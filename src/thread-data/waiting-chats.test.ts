import { beforeEach, expect, it, vi } from 'vitest';

import { begunWords, endWords, writeWords, type Place } from '@/app-state/begun-words';

import type { Waiting } from './outbox';
import { asSummary, returnedChats, waitingChats } from './waiting-chats';

vi.mock('@clerk/expo', () => ({}));

const entry: Waiting = { id: 'entry', kind: 'message', threadId: null, text: 'Hello', attachments: [], madeAt: 1, path: 'kept' };
const listed = (entries: Waiting[]) => waitingChats(entries, returnedChats(begunWords.get())).map(asSummary);

beforeEach(() => [...begunWords.get().keys()].forEach(endWords));

it.each<[string, Partial<Waiting>, object[]]>([
  ['on its way', { chatKey: 'new:1' }, [{ id: 'new:1', title: 'Hello', waits: 'sending' }]],
  ['that an earlier run has left', { isLeft: true }, [{ id: 'entry', title: 'Hello', waits: 'back' }]],
  ['of a thread', { threadId: 't', isLeft: true }, []],
])('lists new chats alone: a message %s', (_, more, rows) => expect(listed([{ ...entry, ...more }])).toMatchObject(rows));

it.each<[string, Place, object[]]>([
  ['a new chat', { at: 'message new:1' }, [{ id: 'new:1', title: 'Hello', waits: 'back' }]],
  ['a temporary chat', { at: 'message temporary', passing: true }, []],
  ['a thread', { at: 'message t', threadId: 't' }, []],
  ['any chat', { at: 'message' }, []],
])('lists new chats alone: words that wait in %s', (_, place, rows) => {
  writeWords(place, { text: 'Hello' });
  expect(listed([])).toMatchObject(rows);
});
