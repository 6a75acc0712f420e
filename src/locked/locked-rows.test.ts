import { expect, it, vi } from 'vitest';

import { sealedTextOpener } from '@/app-state/sealed-text';
import type { ServerRow } from '@/message/server-row';
import { checkThreads } from '@/thread-data/kept-threads';
import { noteShownText, shownTextOf } from '@/thread-data/shown-text';

import { hasSealedRows, openRows } from './locked-rows';
import { isLockedStream, renewReply } from './locked-streams';

const row = (id: string, role: ServerRow['role']): ServerRow => ({
  id,
  role,
  content: `sealed ${id}`,
  createdAt: 1,
  sealed: true,
  streamId: 's',
});

vi.mock('@clerk/expo', () => ({}));

it('opens the rows of a thread, whose replies then grow on this phone', () => {
  sealedTextOpener.set({ open: (key, text) => text.replace('sealed', `opened with ${key[0]}`) });
  renewReply('a');
  const rows = openRows([row('u', 'user'), row('a', 'assistant')], new Uint8Array([7]));
  expect(rows.map(({ content, streamId }) => [content, streamId])).toEqual([
    ['opened with 7 u', 's'],
    ['opened with 7 a', 'locked:1'],
  ]);
  expect(hasSealedRows(rows)).toBe(false);
  expect([isLockedStream('locked:1'), isLockedStream('s'), isLockedStream(null)]).toEqual([true, false, false]);
});

it('trusts a kept thread list only as a whole', () => {
  const thread = { id: 'a', title: '', createdAt: 1, updatedAt: 2, locked: false };
  expect(checkThreads([thread])).toEqual([thread]);
  expect(checkThreads([thread, { ...thread, locked: 'no' }])).toBeUndefined();
  expect(checkThreads(null)).toBeUndefined();
});

it('remembers what is shown of the newest replies', () => {
  for (const id of ['a', 'b', 'c', 'd', 'e', 'f', 'g', 'h', 'a', 'i']) noteShownText(id, `text of ${id}`);
  expect([shownTextOf('a'), shownTextOf('b')]).toEqual(['text of a', undefined]);
});
