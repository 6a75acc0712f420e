import { beginningOf } from '@/foundation/beginning-of';

import { outbox, type Waiting } from './outbox';
import type { ThreadSummary } from './thread-summaries';

/** Chats whose first message the backend doesn't have: they have their place in the thread list all the same. */

/** As long as the first title that the backend gives. */
const MOST_TITLE = 60;

/**
 * What stands for the thread's id: the key of the chat, or what has come back from one or an earlier run has left. Temporary
 * chats are in no list.
 */
const rowIdOf = ({ id, chatKey, isBack, isLeft, path }: Waiting) =>
  isBack || isLeft ? (path === null ? undefined : id) : chatKey;

export const waitingChat = (rowId: string) => outbox.get().find((entry) => rowIdOf(entry) === rowId);

export const waitingChats = (entries: readonly Waiting[]): ThreadSummary[] =>
  entries.flatMap((entry) => {
    const id = entry.threadId === null && !entry.takenBack ? rowIdOf(entry) : undefined;
    if (id === undefined) return [];
    const { text, attachments, madeAt, projectId, isBack, isLeft } = entry;
    const title = beginningOf(text.replace(/\s+/g, ' ').trim(), MOST_TITLE) || attachments[0]?.name || 'New chat';
    const waits = isBack || isLeft ? 'back' : 'sending';
    return [{ id, title, createdAt: madeAt, updatedAt: madeAt, locked: false, folderId: projectId, waits }];
  });
