import type { ConvexReactClient } from 'convex/react';

import { threadApi } from '@/foundation/backend/thread-api';
import { dropOldest } from '@/foundation/drop-oldest';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { isLiveRow } from '@/message/message';
import type { ServerRow } from '@/message/server-row';
import { editionIn } from '@/thread-data/editions';
import { plainMutation } from '@/thread-data/plain-calls';

import type { SavedRow } from './saved-rows';

const MOST_HANDLED = 200;

/** The replies that were looked after, so that a backend which refuses isn't asked for ever. */
const handled = new Set<string>();
forgetOnSignOut('replies that were written anew', () => handled.clear());

/**
 * Has the backend forget what was set in the former edition of a reply that is being written anew. It should have done so
 * itself; where it hasn't, the new reply's blocks would begin with the old values. A reply without a word has no blocks yet.
 */
export function dropFormerValues(
  client: ConvexReactClient,
  threadId: string,
  rows: readonly ServerRow[],
  saved: readonly SavedRow[],
): void {
  for (const { id: messageId, streamId } of rows.filter((row) => isLiveRow(row) && row.content === '')) {
    const former = saved.filter((row) => row.messageId === messageId);
    const edition = editionIn(messageId, streamId);
    if (former.length === 0 || handled.has(edition)) continue;
    handled.add(edition);
    dropOldest(handled, MOST_HANDLED);
    const changes = former.map(({ block, control }) => ({ block, control, kind: 'value', reset: true }));
    plainMutation(
      client,
      threadId,
      threadApi.uiState.save,
      { threadId, messageId, changes },
      {
        optimisticUpdate: (store) => {
          const held = store.getQuery(threadApi.uiState.listForThread, { threadId });
          if (!Array.isArray(held)) return;
          const others = held.filter((row: SavedRow) => row.messageId !== messageId);
          store.setQuery(threadApi.uiState.listForThread, { threadId }, others);
        },
      },
    ).catch((error: unknown) => console.warn("Couldn't drop what was set in a former reply.", error));
  }
}
