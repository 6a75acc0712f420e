import type { ConvexReactClient } from 'convex/react';

import type { Read } from '@/foundation/backend/read';
import type { ServerRow } from '@/message/server-row';

import { cachedRows } from './cached-rows';

/** A reply as it stands when the person has it written again. One that was written again elsewhere keeps its id. */
export function replyAsRead(client: Pick<ConvexReactClient, 'watchQuery'>, threadId: string, messageId: string): Read {
  const find = () => cachedRows(client, threadId)?.find(({ id }) => id === messageId);
  const was = find();
  return { was: messageId, now: () => (isSame(was, find()) ? messageId : null) };
}

/** A finished reply may lose its stream, and one that is still being written grows. */
function isSame(was: ServerRow | undefined, now = was): boolean {
  return was?.streamId !== undefined && now?.streamId !== undefined ? was.streamId === now.streamId : was?.content === now?.content;
}
