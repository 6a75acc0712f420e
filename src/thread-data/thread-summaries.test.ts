import { cleanup, renderHook, waitFor } from '@testing-library/react';
import { expect, it, vi } from 'vitest';

import { startTestBackend } from '../../service/backend/testing';
import { functions } from '../../service/functions';
import { withBackend } from '../../tests/backend-provider';
import { reconcileThreads, useThreadSummaries, type ThreadSummary } from './thread-summaries';

vi.mock('@clerk/expo', () => ({ useAuth: () => ({ userId: 'ana' }), getClerkInstance: () => ({ user: { id: 'ana' } }) }));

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

it('gives all who follow the list the same one', async () => {
  const service = await startTestBackend(functions);
  const client = service.reactClient('ana');
  const { result } = renderHook(() => [useThreadSummaries(), useThreadSummaries()], { wrapper: withBackend(client) });
  await waitFor(() => expect(result.current[0]).toBeDefined());
  expect(result.current[0]).toBe(result.current[1]);
  cleanup();
  await service.close();
});
