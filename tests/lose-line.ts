import type { ConvexReactClient } from 'convex/react';
import { expect, vi } from 'vitest';

import type { startTestBackend } from '../service/backend/testing';
import { connectionOf, upToDate } from '../src/foundation/backend/line';

/** Ends a phone's line to the backend, and gives what brings it back. */
export async function loseLine({ sync }: Awaited<ReturnType<typeof startTestBackend>>, client: ConvexReactClient) {
  const refuse = vi.spyOn(sync, 'accept').mockImplementation((socket) => socket.close());
  sync.cut();
  await vi.waitFor(() => expect(connectionOf(client)).toBe('lost'));
  return async () => {
    refuse.mockRestore();
    window.dispatchEvent(new Event('online'));
    await upToDate(client);
  };
}
