import { compact, text } from '@/foundation/readers';

import { messageOf, type MessageRecord } from './message-record';
import { countOf, fieldsOf, readEach } from './wire';

/** A discussion about a line of a file, or about the pull request as a whole. */
export interface ReviewThread {
  id: string;
  path: string | null;
  line: number | null;
  resolved: boolean;
  outdated: boolean;
  messages: MessageRecord[];
  /** How many further replies the host has. */
  more: number;
  /** Where the next page of replies begins. */
  cursor?: string;
  canResolve: boolean;
}

const lineMessageOf = (value: unknown) => messageOf(value, 'line');

export function threadOf(value: unknown): ReviewThread | null {
  const fields = fieldsOf(value);
  const id = text(fields?.id);
  const messages = readEach(fields?.comments, lineMessageOf);
  if (!fields || !id || messages.length === 0) return null;
  return compact({
    id,
    path: text(fields.path) ?? null,
    line: countOf(fields.line) || null,
    resolved: fields.isResolved === true,
    outdated: fields.isOutdated === true,
    messages,
    more: Math.max(0, countOf(fields.commentCount) - messages.length),
    cursor: text(fields.nextCommentsCursor),
    canResolve: fields.canResolve !== false,
  });
}

/** A further page of a thread's replies. */
export interface RepliesPage {
  messages: MessageRecord[];
  cursor?: string;
}

export function readPrReplies(value: unknown): RepliesPage | null {
  const fields = fieldsOf(value);
  if (!Array.isArray(fields?.comments)) return null;
  return compact({ messages: readEach(fields.comments, lineMessageOf), cursor: text(fields.nextCursor) });
}
