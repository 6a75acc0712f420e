import { dropOldest } from '@/foundation/drop-oldest';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { isLockedStream } from '@/locked/locked-streams';
import { underWay, unstored } from '@/locked/turns-under-way';
import { isLiveRow } from '@/message/message';
import { isTerminal } from '@/message/questions';
import type { ServerRow } from '@/message/server-row';

/**
 * A reply that is written anew keeps its id. What people set, answer or are shown in it belongs to one edition of it, so each
 * has a name of its own. A reply that was cut off and goes on is still the same edition.
 */
export interface Edition {
  name: string;
  streamId?: string;
  /** The edition that each stream of the reply belongs to: an older copy of the reply may show before the live one. */
  names: ReadonlyMap<string | undefined, string>;
  status?: string;
  /** The text so far: how long it is, and how it ends. */
  length: number;
  end: string;
}

type ReplyRow = Pick<ServerRow, 'id' | 'role' | 'content' | 'status' | 'phases' | 'streamId' | 'sealed'>;

const MOST_REPLIES = 5000;
/** In characters: enough to know a text by. */
const END = 40;

/** By reply id, the edition that was seen last. */
const editions = new Map<string, Edition>();
forgetOnSignOut('editions of replies', () => editions.clear());

export const editionIn = (id: string, streamId = '') => `${id}@${streamId}`;

/** Whether a reply is still the one that had this stream. A finished one may have lost it. */
export const isStillIn = (row: Pick<ServerRow, 'streamId'>, streamId: string | undefined) =>
  row.streamId === undefined || row.streamId === streamId;

/** Names the edition that a row shows. */
export function noteEdition(row: ReplyRow): string {
  const edition = nextEdition(editions.get(row.id), row);
  editions.set(row.id, edition);
  dropOldest(editions, MOST_REPLIES);
  return edition.name;
}

/** The stream of the edition that was seen last. */
export const lastStreamOf = (replyId: string) => editions.get(replyId)?.streamId;

/** Names the edition of a reply that had this stream. */
export function editionWith(replyId: string, streamId?: string): string {
  const seen = editions.get(replyId);
  return (streamId === undefined ? seen?.name : seen?.names.get(streamId)) ?? editionIn(replyId, streamId);
}

/** The edition that a row shows, when it showed `former` before. */
export function nextEdition(former: Edition | undefined, row: ReplyRow): Edition {
  const { status, streamId = former?.streamId } = row;
  const name = nameFor(former, row, streamId);
  const names = former?.names.get(streamId) === name ? former.names : new Map(former?.names).set(streamId, name);
  return { name, names, streamId, status, ...textOf(former, row, streamId) };
}

function nameFor(former: Edition | undefined, row: ReplyRow, streamId: string | undefined): string {
  if (!former) return editionIn(row.id, streamId);
  if (streamId === former.streamId) return isRewrittenElsewhere(former, row) ? `${former.name}+` : former.name;
  return former.names.get(streamId) ?? (goesOn(former, row) ? former.name : editionIn(row.id, streamId));
}

/** Only this phone's own writings of a locked thread's reply have streams that tell them apart. */
const isRewrittenElsewhere = ({ streamId, status }: Edition, row: ReplyRow) =>
  (streamId === undefined || isLockedStream(streamId)) &&
  isTerminal(status) &&
  isLiveRow(row) &&
  !underWay.has(row.id) &&
  !unstored.has(row.id);

/** Whether a reply with a new stream begins with what it had. One that was whole can only have been written anew. */
function goesOn({ streamId, status, length, end }: Edition, row: ReplyRow): boolean {
  // A sealed reply has no stream until it is opened.
  if (isLockedStream(row.streamId)) return streamId === undefined;
  if (status === undefined || status === 'complete') return false;
  const hasBegun = row.content !== '' || (Array.isArray(row.phases) && row.phases.length > 0);
  return hasBegun && row.content.startsWith(end, length - end.length);
}

function textOf(former: Edition | undefined, { content, status, sealed }: ReplyRow, streamId: string | undefined) {
  // No word of a locked thread stays in memory.
  if (sealed || isLockedStream(streamId)) return { length: 0, end: '' };
  // The words of an error stand in the place of a text that may yet go on.
  if (status === 'error') return { length: former?.length ?? 0, end: former?.end ?? '' };
  const text = content.trimEnd();
  return { length: text.length, end: text.slice(-END) };
}
