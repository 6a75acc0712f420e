import type { Begun } from '@/app-state/begun-words';
import { beginningOf } from '@/foundation/beginning-of';
import { createKeeper } from '@/foundation/keep-equal';

import type { Waiting } from './outbox';
import type { ThreadSummary } from './thread-summaries';

/**
 * Chats whose first message the backend doesn't have: it is on its way, was left by an earlier run, or has come back.
 * They have their place in the thread list all the same. Temporary chats are in no list.
 */
export interface WaitingChat {
  /** Stands for the thread's id. */
  id: string;
  /** None for what an earlier run has left, until somebody knows what became of it. */
  key?: string;
  projectId?: string | null;
  text: string;
  attachments: readonly { name?: string }[];
  madeAt: number;
  waits: 'sending' | 'back';
}

/** As long as the first title that the backend gives. */
const MOST_TITLE = 60;
const BEGUN = /^message (new:.*)$/;

const inOutbox = ({ id, threadId, takenBack, chatKey, isLeft, path, ...entry }: Waiting): WaitingChat[] => {
  const row = isLeft ? path && id : chatKey;
  return threadId !== null || takenBack || !row ? [] : [{ ...entry, id: row, key: chatKey, waits: isLeft ? 'back' : 'sending' }];
};

const hasComeBack = ({ at, text, files = [], more, madeAt, passing }: Begun): WaitingChat[] => {
  const key = BEGUN.exec(at)?.[1];
  const projectId = more?.projectId as string | undefined;
  return !key || passing ? [] : [{ id: key, key, projectId, text, attachments: files.flatMap(({ sent }) => sent ?? []), madeAt, waits: 'back' }];
};

const kept = createKeeper<readonly WaitingChat[]>([]);

/** The same list while it says the same: a letter typed elsewhere draws no row anew. */
export const returnedChats = (begun: ReadonlyMap<string, Begun>) => kept([...begun.values()].flatMap(hasComeBack));

export const waitingChats = (entries: readonly Waiting[], returned: readonly WaitingChat[]) => [
  ...entries.flatMap(inOutbox),
  ...returned,
];

export const asSummary = ({ id, text, attachments, madeAt, projectId, waits }: WaitingChat): ThreadSummary => {
  const title = beginningOf(text.replace(/\s+/g, ' ').trim(), MOST_TITLE) || attachments[0]?.name || 'New chat';
  return { id, title, createdAt: madeAt, updatedAt: madeAt, locked: false, folderId: projectId, waits };
};
