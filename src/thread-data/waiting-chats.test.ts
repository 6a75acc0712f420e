import { expect, it, vi } from 'vitest';

import type { Waiting } from './outbox';
import { waitingChats } from './waiting-chats';

vi.mock('@clerk/expo', () => ({}));

const entry: Waiting = { id: 'entry', kind: 'message', threadId: null, text: 'Hello', attachments: [], madeAt: 1, path: 'kept' };

it.each<[string, Partial<Waiting>, object[]]>([
  ['on its way', { chatKey: 'new:1' }, [{ id: 'new:1', title: 'Hello', waits: 'sending' }]],
  ['that has come back', { chatKey: 'new:1', isBack: true }, [{ id: 'entry', title: 'Hello', waits: 'back' }]],
  ['that has come back from a temporary chat', { isBack: true, path: null }, []],
  ['of a thread', { threadId: 't', isBack: true }, []],
])('lists new chats alone, and no temporary one: a message %s', (_, more, listed) =>
  expect(waitingChats([{ ...entry, ...more }])).toMatchObject(listed),
);
