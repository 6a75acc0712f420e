import type { ConvexReactClient } from 'convex/react';
import { getFunctionName, type FunctionReference } from 'convex/server';
import { expect, it, vi } from 'vitest';

import { LostLine } from '@/foundation/backend/line';

import { lockThread } from './lock-thread';
import type { ThreadLock } from './locked-api';
import { forgetKey, isThreadOpen } from './thread-keys';

it('gives up where the connection is dead and only what is followed already answers', async () => {
  vi.useFakeTimers();
  const mutation = vi.fn();
  const client = {
    query: (reference: FunctionReference<'query'>) =>
      getFunctionName(reference).endsWith(':lockFor') ? new Promise(() => {}) : Promise.resolve([]),
    mutation,
    // A dead connection is noticed late.
    connectionState: () => ({ isWebSocketConnected: true }),
  } as unknown as ConvexReactClient;
  const locking = expect(lockThread(client, { id: 't', title: '' }, 'long enough', {})).rejects.toThrow('Check your connection');
  await vi.advanceTimersByTimeAsync(16_000);
  await locking;
  vi.useRealTimers();
  expect([mutation.mock.calls.length, isThreadOpen('t')]).toEqual([0, false]);
});

it.each([true, false])('finds out whether the thread is locked when the answer was lost: %s', async (isLocked) => {
  let stored: ThreadLock | null = null;
  const client = {
    query: async (reference: FunctionReference<'query'>) => (getFunctionName(reference).endsWith(':lockFor') ? stored : []),
    mutation: async (_: unknown, given: ThreadLock) => {
      if (isLocked) stored = given;
      throw new LostLine(true);
    },
    connectionState: () => ({ isWebSocketConnected: true }),
  } as unknown as ConvexReactClient;
  const locking = lockThread(client, { id: 't', title: '' }, 'long enough', {});
  // Nobody could show the recovery key later.
  if (isLocked) expect(await locking).toMatch(/^[0-9A-Z]{40}$/);
  else await expect(locking).rejects.toThrow('try again');
  expect(isThreadOpen('t')).toBe(isLocked);
  forgetKey('t');
});
