import { createContext } from 'react';

import { ALONG, begunWords, fieldOf, partsOf, type Begun } from '@/app-state/begun-words';
import { beginningOf } from '@/foundation/beginning-of';
import { createKeeper } from '@/foundation/keep-equal';
import { useStore, useStorePart } from '@/foundation/store';

import { outbox, type Waiting } from './outbox';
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
  /** "back" once nobody can say that it is being sent. */
  waits: 'sending' | 'back';
}

/** As long as the first title that the backend gives. */
const MOST_TITLE = 60;

const inOutbox = ({ id, threadId, takenBack, chatKey, isLeft, path, waits, ...entry }: Waiting): WaitingChat[] => {
  const row = isLeft ? path && id : chatKey;
  return threadId !== null || takenBack || !row ? [] : [{ ...entry, id: row, key: chatKey, waits: isLeft || waits ? 'back' : 'sending' }];
};

const hasComeBack = ({ at, threadId, text, files = [], more, madeAt, passing }: Begun): WaitingChat[] => {
  const { kind, id: key } = partsOf(at);
  const projectId = more?.projectId as string | undefined;
  return kind !== ALONG || !key || threadId || passing ? [] : [{ id: key, key, projectId, text, attachments: files.flatMap(({ sent }) => sent ?? []), madeAt, waits: 'back' }];
};

const kept = createKeeper<readonly WaitingChat[]>([]);

/** The same list while it says the same: a letter typed elsewhere draws no row anew. */
export const returnedChats = (begun: ReadonlyMap<string, Begun>) => kept([...begun.values()].flatMap(hasComeBack));

/** A chat has one row, however many of its messages wait. */
const isFirst = ({ begins }: Waiting, place: number, entries: readonly Waiting[]) =>
  begins === undefined || entries.findIndex((entry) => entry.begins === begins) === place;

export const waitingChats = (entries: readonly Waiting[], returned: readonly WaitingChat[]) => [
  ...entries.filter(isFirst).flatMap(inOutbox),
  ...returned,
];

export const asSummary = ({ id, text, attachments, madeAt, projectId, waits }: WaitingChat): ThreadSummary => {
  const title = beginningOf(text.replace(/\s+/g, ' ').trim(), MOST_TITLE) || attachments[0]?.name || 'New chat';
  return { id, title, createdAt: madeAt, updatedAt: madeAt, locked: false, folderId: projectId, waits };
};

const NONE: ReadonlySet<string> = new Set();
const keptUnsent = createKeeper<readonly string[]>([]);

/** Given by the thread list to its rows: the threads with words that have not been sent. */
export const UnsentThreads = createContext(NONE);

/** Those wait for a line, or have come back to the message field of their thread. The one with the latest words stands first. */
function unsentThreads(entries: readonly Waiting[], begun: ReadonlyMap<string, Begun>): readonly string[] {
  const waiting = entries.filter(({ kind, waits, isLeft, takenBack }) => kind !== 'values' && (waits || isLeft) && !takenBack);
  const back = [...begun.values()].filter(({ at, threadId, lock }) => threadId && at === fieldOf(ALONG, threadId) && lock === 'plain');
  const latest = [...waiting, ...back].sort((one, other) => other.madeAt - one.madeAt);
  return keptUnsent([...new Set(latest.flatMap(({ threadId }) => threadId ?? []))]);
}

export function useUnsentThreads(): readonly string[] {
  const entries = useStore(outbox);
  return useStorePart(begunWords, (begun) => unsentThreads(entries, begun));
}
