import { isLiveRow } from '@/message/message';
import type { ServerRow } from '@/message/server-row';

/**
 * A reply that is written anew keeps its id. What people set, answer or are shown in it belongs to one edition of it, so each
 * has a name of its own. A reply that was cut off and goes on is still the same edition.
 */
export interface Edition {
  name: string;
  streamId?: string;
  /** Of its text so far. */
  length: number;
}

type ReplyRow = Pick<ServerRow, 'id' | 'role' | 'content' | 'status' | 'phases' | 'streamId'>;

export const editionIn = (id: string, streamId = '') => `${id}@${streamId}`;

/** The edition that a row shows, when it showed `former` before. */
export function nextEdition(former: Edition | undefined, row: ReplyRow): Edition {
  const { id, status, content, streamId } = row;
  if (!former) return { name: editionIn(id, streamId), streamId, length: content.length };
  const isSameStream = streamId === undefined || streamId === former.streamId;
  if (isAnew(former, row, isSameStream)) {
    return { name: isSameStream ? `${former.name}+` : editionIn(id, streamId), streamId, length: content.length };
  }
  // The words of an error stand in the place of a text that may yet go on.
  return { ...former, streamId: streamId ?? former.streamId, length: status === 'error' ? former.length : content.length };
}

function isAnew({ length }: Edition, row: ReplyRow, isSameStream: boolean): boolean {
  const isLive = isLiveRow(row);
  if (isLive && row.content.length < length) return true;
  if (isSameStream || row.status === 'error') return false;
  // What goes on begins with what it had. A finished one was written while nobody looked.
  const hasBegun = row.content !== '' || (Array.isArray(row.phases) && row.phases.length > 0);
  return !(isLive && hasBegun);
}
