import type { ConvexReactClient } from 'convex/react';

import type { Read } from '@/foundation/backend/read';
import { isLiveRow } from '@/message/message';
import type { ServerRow } from '@/message/server-row';

import { cachedRows } from './cached-rows';

/** A reply as it stands when the person has it written again. One that was written again elsewhere keeps its id. */
export function replyAsRead(client: Pick<ConvexReactClient, 'watchQuery'>, threadId: string, messageId: string): Read {
  const find = () => cachedRows(client, threadId)?.find(({ id }) => id === messageId);
  const was = find();
  return { was: messageId, now: () => (isSame(was, find()) ? messageId : null) };
}

/** A finished reply may lose its stream, and one that is still being written grows. That of a locked thread has none. */
function isSame(was: ServerRow | undefined, now = was): boolean {
  if (was?.streamId !== undefined && now?.streamId !== undefined) return was.streamId === now.streamId;
  const hasGrown = was !== undefined && was.streamId === undefined && isLiveRow(was);
  return hasGrown || was?.content === now?.content;
}
