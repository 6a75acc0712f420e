import { ConvexError } from 'convex/values';

import type { ActionContext, BackendFunction, MutationContext } from '../backend/functions';
import { table, type Reader } from '../backend/tables';
import { removeBeside, removeStream } from './delete-thread';
import { dropBytes, libraryFiles, removeFile } from './library';
import { removeMade } from './making';
import { isLive, messages, threadOf, threads, type Message, type Thread } from './rows';
import { runs } from './sandbox';

/** What the phone has made of the key of a locked thread. Nobody here can open it. */
type Lock = NonNullable<Thread['lock']>;

/** What a locked thread is called for those who can't open it. */
export const LOCKED_NAME = 'Locked chat';

/** What may be done with a locked thread by its id: none of these takes or makes words. */
export const WORDLESS = [
  /^lockedThreads\./,
  /^push\.watch$/,
  /^computer\.stop$/,
  /^threads\.(markThreadSeen|setPinned|setFolder|deleteThread|purgeIncognito|rollbackToMessage)$/,
];

/**
 * Has every function that writes to a thread refuse a locked one, unless it is known to carry no words. So a phone that
 * lets words of a locked thread out in the clear meets a failure.
 */
export function refuseLocked(functions: ReadonlyMap<string, BackendFunction>): ReadonlyMap<string, BackendFunction> {
  const guard = (db: Reader, args: { threadId?: unknown; messageId?: unknown }) => {
    const threadId = typeof args.threadId === 'string' ? args.threadId : typeof args.messageId === 'string' ? db.get(messages, args.messageId)?.threadId : undefined;
    if (threadId !== undefined && db.get(threads, threadId)?.lock) throw new Error('This thread is locked: it takes sealed words only');
  };
  const guarded = ([name, found]: [string, BackendFunction]): [string, BackendFunction] => {
    if (WORDLESS.some((wordless) => wordless.test(name))) return [name, found];
    const run: BackendFunction['run'] = (ctx, args) => {
      if (found.kind === 'mutation') guard((ctx as MutationContext).db, args);
      if (found.kind === 'action') (ctx as ActionContext).transact(({ db }) => guard(db, args));
      return found.run(ctx, args);
    };
    return [name, { ...found, run }];
  };
  return new Map([...functions].map(guarded));
}

export function lockedOf(db: Reader, threadId: string): Thread & { lock: Lock } {
  const thread = threadOf(db, threadId);
  if (!thread.lock) throw new ConvexError('This thread is not locked.');
  return { ...thread, lock: thread.lock };
}

const SEALED = /^klk1\.[\w-]{16}\.[\w-]{22,}$/;

export function sealed(text: string): string {
  if (!SEALED.test(text)) throw new Error('Only sealed words may be stored in a locked thread');
  return text;
}

type Body = { messageId: string; content: string };

/** The rows of a thread with other words, if there are words for each of them and nothing else. */
export function rowsWith(db: Reader, threadId: string, bodies: readonly Body[], otherwise: string): [Message, string][] {
  const rows = db.find(messages, { threadId });
  const words = new Map(bodies.map(({ messageId, content }) => [messageId, content]));
  if (bodies.length !== rows.length || rows.some(({ id }) => !words.has(id))) throw new ConvexError(otherwise);
  return rows.map((row) => [row, words.get(row.id) ?? '']);
}

/** Puts sealed words in the place of all plain ones, and deletes whatever else was made or sent in the thread. */
export function lock(ctx: MutationContext, threadId: string, given: { lock: Lock; lockedTitle: string; bodies: readonly Body[] }): void {
  const { db } = ctx;
  const thread = threadOf(db, threadId);
  if (thread.incognito) throw new ConvexError("An incognito chat can't be locked.");
  if (thread.lock) throw new ConvexError('This thread is already locked.');
  if (db.find(messages, { threadId }).some(isLive)) throw new ConvexError('Please wait for the reply to end.');
  const rows = rowsWith(db, threadId, given.bodies, 'The thread changed during the lock.');
  for (const file of db.find(libraryFiles, { threadId })) removeFile(ctx, file);
  for (const [row, content] of rows) {
    for (const { storageId } of row.attachments ?? []) dropBytes(ctx, storageId);
    for (const { runId } of row.phases ?? []) if (typeof runId === 'string' && db.get(runs, runId)) db.remove(runs, runId);
    removeStream(db, row);
    const { id, role, createdAt, voice, status, model, outputTokens, durationMs, usageCost } = row;
    db.replace(messages, { id, threadId, role, createdAt, voice, status, model, outputTokens, durationMs, usageCost, content: sealed(content), sealed: true });
  }
  removeMade(db, threadId);
  removeBeside(db, threadId);
  db.change(threads, threadId, { title: LOCKED_NAME, titleStatus: 'ready', shareId: undefined, lock: given.lock, lockedTitle: sealed(given.lockedTitle) });
}

/** How the next streams of locked replies end, for tests of every bad ending. */
type Ending = 'refused' | 'badGateway' | 'empty' | 'error' | 'errorLater' | 'silent' | 'silentLater' | 'cut';

export const endings = table<{ id: string; ending: Ending }>('lockedEndings');

/** Which models keep no data. */
export const policies = table<{ id: 'policy'; tiers: string[]; slugs: string[]; known: boolean }>('lockedModels');
