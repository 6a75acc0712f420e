import { expect, it, vi } from 'vitest';

import { checkThreads } from './kept-threads';

vi.mock('@clerk/expo', () => ({}));

it('trusts a kept thread list only as a whole', () => {
  const thread = { id: 'a', title: '', createdAt: 1, updatedAt: 2, locked: false };
  expect(checkThreads([thread])).toEqual([thread]);
  expect(checkThreads([thread, { ...thread, locked: 'no' }])).toBeUndefined();
  expect(checkThreads(null)).toBeUndefined();
});
