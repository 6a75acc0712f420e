import type { ConvexReactClient } from 'convex/react';

import { api } from '@/foundation/backend/api';
import { isSignedOutError } from '@/foundation/backend/errors';
import { heldAnswer } from '@/foundation/backend/held-answer';
import { threadApi } from '@/foundation/backend/thread-api';
import { locksUnderWay } from '@/locked/locks-under-way';
import { checkThreads } from '@/thread-data/kept-threads';
import { hasLock, lockOf } from '@/thread-data/locks';

const LOCKED = 'This thread was locked, so the call has ended.';
const DELETED = 'This thread was deleted, so the call has ended.';

type Client = Pick<ConvexReactClient, 'watchQuery'>;

/**
 * A call belongs to its thread: once that is locked or deleted, here or on another device, nothing more may be said in
 * it. Tells so, with a sentence for the person unless the screen that locks the thread has one. Gives what stops it.
 */
export function watchCallThread(client: Client, threadId: string, onShut: (words: string | null) => void): () => void {
  const look = () => {
    if (locksUnderWay.get().has(threadId)) onShut(null);
    else if (hasLock(lockOf(client, threadId))) onShut(LOCKED);
    else if (isDeleted(client, threadId)) onShut(DELETED);
  };
  const ends = [
    locksUnderWay.subscribe(look),
    client.watchQuery(threadApi.messages.listForThread, { threadId }).onUpdate(look),
    client.watchQuery(api.threads.listForCurrentUser, {}).onUpdate(look),
  ];
  look();
  return () => ends.forEach((end) => end());
}

/** Its messages can't be had, and it is in no list: either alone may be a passing failure, or a thread that is listed nowhere. */
function isDeleted(client: Client, threadId: string): boolean {
  const threads = checkThreads(heldAnswer(client, api.threads.listForCurrentUser, {}));
  if (!threads || threads.some(({ id }) => id === threadId)) return false;
  try {
    client.watchQuery(threadApi.messages.listForThread, { threadId }).localQueryResult();
    return false;
  } catch (error) {
    return !isSignedOutError(error);
  }
}
