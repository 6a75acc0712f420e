import type { AssistantMessage, UserMessage } from '@/message/message';
import { isWritten } from '@/message/written';

import type { DrawnRow } from './merge-rows';

export type AssistantRow = DrawnRow & { message: AssistantMessage };
export type UserRow = DrawnRow & { message: UserMessage };

export const isReply = (row: DrawnRow): row is AssistantRow => row.message.role === 'assistant';
export const isFromUser = (row: DrawnRow): row is UserRow => row.message.role === 'user';

/** The latest reply that was written, not said in a call. */
export const lastReplyRow = (rows: readonly DrawnRow[]) =>
  rows.findLast((row): row is AssistantRow => isReply(row) && isWritten(row.message));
