import { expect, it, vi } from 'vitest';

import { reconcileThreads, type ThreadSummary } from './thread-summaries';

vi.mock('@clerk/expo', () => ({}));

it('keeps every summary that did not change', () => {
  const thread = (id: string, title = id, count = 1): ThreadSummary => ({
    id,
    title,
    createdAt: 1,
    updatedAt: 1,
    locked: false,
    code: { count, state: 'asking' },
  });
  const before = [thread('a'), thread('b'), thread('c'), thread('d')];
  const next = [thread('c'), thread('a', 'new'), thread('b', 'b', 2), { ...thread('d'), waits: 'back' as const }];
  expect(reconcileThreads(before, next)).toEqual(next);
  expect(reconcileThreads(before, next).map((each) => before.includes(each))).toEqual([true, false, false, false]);
});
