import { expect, it, vi } from 'vitest';

import type { Lock } from '@/app-state/thread-lock';
import type { ServerRow } from '@/message/server-row';

import { judge } from './locks';

vi.mock('@clerk/expo', () => ({}));

const row = (content: string, sealed?: true) => ({ id: '1', role: 'user', content, createdAt: 0, sealed }) as unknown as ServerRow;
const [plain, sealed] = [[row('x')], [row('x'), row('klk1.x.y', true)]];

it.each<[string, boolean | undefined, ServerRow[] | undefined, Lock, Lock]>([
  ['nobody knows the thread', undefined, undefined, 'unknown', 'open'],
  ['a new thread has no message yet', undefined, [], 'unknown', 'open'],
  ['a notification has opened it before the list came', undefined, sealed, 'shut', 'open'],
  ['a temporary chat is in no list', undefined, plain, 'plain', 'plain'],
  ['the list denies the lock', false, sealed, 'shut', 'open'],
  ['the rows deny it, too', false, [row('klk1.x.y')], 'shut', 'open'],
  ['the list denies the lock and gives no row', false, [], 'plain', 'open'],
  ['another device has taken the lock off since the list was kept', true, plain, 'shut', 'open'],
  ['another device has taken the lock off', false, plain, 'plain', 'plain'],
  ['it was locked before its first message', true, [], 'shut', 'open'],
])('%s', (_, listed, rows, lock, withKey) => {
  expect(judge({ listed, rows, isOpen: false })).toBe(lock);
  expect(judge({ listed, rows, isOpen: true })).toBe(withKey);
});
