import { expect, it, vi } from 'vitest';

import type { Lock } from '@/app-state/thread-lock';
import type { ServerRow } from '@/message/server-row';

import { judge } from './locks';

vi.mock('@clerk/expo', () => ({}));

const row = (sealed?: true) => ({ id: '1', role: 'user', content: 'x', createdAt: 0, sealed }) as unknown as ServerRow;
const [plain, sealed] = [[row()], [row(true)]];

it.each<[string, boolean | undefined, 'live' | 'kept', ServerRow[] | undefined, Lock]>([
  ['nobody knows the thread', undefined, 'live', undefined, 'unknown'],
  ['a new thread has no message yet', undefined, 'live', [], 'unknown'],
  ['a notification has opened it before the list came', undefined, 'kept', sealed, 'shut'],
  ['a temporary chat is in no list', undefined, 'live', plain, 'plain'],
  ['another device has locked it since the list was kept', false, 'kept', sealed, 'shut'],
  ['another device has taken the lock off since', true, 'kept', plain, 'shut'],
  ['the lock is off, and a message could not be opened', false, 'live', sealed, 'plain'],
  ['it was locked before its first message', true, 'live', [], 'shut'],
])('%s', (_, listed, from, rows, lock) => {
  expect(judge({ listed, isLive: from === 'live', rows, isOpen: false })).toBe(lock);
  expect(judge({ listed, isLive: from === 'live', rows, isOpen: true })).toBe(lock === 'shut' ? 'open' : lock);
});
