import type { ConvexReactClient } from 'convex/react';
import { expect, it, vi } from 'vitest';

import { checkThreads, isDeleted } from './kept-threads';

vi.mock('@clerk/expo', () => ({}));

it('trusts a kept thread list only as a whole', () => {
  const thread = { id: 'a', title: '', createdAt: 1, updatedAt: 2, locked: false };
  expect(checkThreads([thread])).toEqual([thread]);
  expect(checkThreads([thread, { ...thread, locked: 'no' }])).toBeUndefined();
  expect(checkThreads(null)).toBeUndefined();
});

it.each([
  ['is in the live list', [{ id: 'a', title: '', createdAt: 1, updatedAt: 2, locked: false }], false],
  ['is in it no more', [], true],
  ['may be, as nobody knows', undefined, false],
])('takes a thread for deleted only when the backend has said so: it %s', (_, list, expected) => {
  const client = { watchQuery: () => ({ localQueryResult: () => list }) } as unknown as ConvexReactClient;
  expect(isDeleted(client, 'a')).toBe(expected);
});
