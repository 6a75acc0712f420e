import type { ConvexReactClient } from 'convex/react';
import { getFunctionName, type FunctionReference } from 'convex/server';
import { expect, it, vi } from 'vitest';

import { holdToLine } from '@/foundation/backend/line';

import { lockThread } from './lock-thread';
import { isThreadOpen } from './thread-keys';

it('gives up where the connection is dead and only what is followed already answers', async () => {
  vi.useFakeTimers();
  const mutation = vi.fn();
  const client = holdToLine({
    query: (reference: FunctionReference<'query'>) =>
      getFunctionName(reference) === 'features:get' ? new Promise(() => {}) : Promise.resolve([]),
    watchQuery: () => ({ localQueryResult: () => [] }),
    mutation,
    action: vi.fn(),
    // A dead connection is noticed late.
    connectionState: () => ({ isWebSocketConnected: true }),
    subscribeToConnectionState: () => () => {},
  } as unknown as ConvexReactClient);
  const locking = expect(lockThread(client, { id: 't', title: '' }, 'long enough', {})).rejects.toThrow('Check your connection');
  await vi.advanceTimersByTimeAsync(16_000);
  await locking;
  vi.useRealTimers();
  expect([mutation.mock.calls.length, isThreadOpen('t')]).toEqual([0, false]);
});
