import type { OptimisticLocalStore } from 'convex/browser';
import type { ConvexReactClient } from 'convex/react';

import { api } from '@/foundation/backend/api';
import { connectionOf } from '@/foundation/backend/line';
import { isLiveRow } from '@/message/message';
import type { ServerRow } from '@/message/server-row';

import { awaitedValues } from './awaited-values';
import { cachedRows } from './cached-rows';
import { changeRow } from './optimistic-rows';

interface Stopped {
  threadId: string;
  messageId: string;
  /** What the stop makes of the reply's row. */
  change: (row: ServerRow) => ServerRow;
}

/**
 * Without a connection the client would send a stop whenever that returns, and put its words over a reply that has ended or
 * was written anew meanwhile. Until then it shows on a call that changes nothing else. `stop` never fails.
 */
export function stopInTime(client: ConvexReactClient, { threadId, messageId, change }: Stopped, stop: () => Promise<unknown>): void {
  if (connectionOf(client) !== 'lost') return void stop();

  const rowIn = (rows: unknown) => (rows as readonly ServerRow[] | undefined)?.find(({ id }) => id === messageId);
  const before = rowIn(cachedRows(client, threadId));
  const optimisticUpdate = (store: OptimisticLocalStore) => changeRow(store, threadId, messageId, change);
  const stopLater = async () => {
    await client.mutation(api.threads.markThreadSeen, { threadId }, { optimisticUpdate }).catch(() => {});
    const row = rowIn(await client.query(api.messages.listForThread, { threadId }).catch(() => undefined));
    if (row && isLiveRow(row) && (!before || row.streamId === before.streamId)) await stop();
  };
  const key = `stop ${messageId}`;
  const sending = stopLater().finally(() => awaitedValues.delete(key));
  awaitedValues.set(key, { threadId, sending });
}
