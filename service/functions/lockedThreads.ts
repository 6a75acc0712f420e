/*
 * Keeps threads whose words are stored sealed: it sets and lifts the lock, and carries turns,
 * edits and retries while the lock is on. A turn takes two calls, since `sendLockedMessage` stores
 * the question with an empty reply and `finishLockedTurn` later fills that reply by its id. The
 * mutations for a thread that is already locked pass through `lockedOf` before they write.
 */
import { v } from 'convex/values';

import { backstage, mutation, query } from '../backend/functions';
import { lock as lockUp, lockedOf, LOCKED_NAME, rowsWith, sealed } from '../chat/locked';
import { messageOf, messages, threadOf, threads, type Message } from '../chat/rows';

const lock = v.object({ version: v.number(), salt: v.string(), iterations: v.number(), passwordWrapped: v.string(), recoveryWrapped: v.string() });
const bodies = v.array(v.object({ messageId: v.string(), content: v.string() }));
const status = v.union(v.literal('complete'), v.literal('stopped'), v.literal('error'));

export const lockFor = query({ threadId: v.string() }, ({ db }, { threadId }) => {
  // A thread without a lock answers null, so a caller can tell it from a locked one by this query
  // alone.
  const { lock, lockedTitle } = threadOf(db, threadId);
  return lock ? { lock, lockedTitle } : null;
});

export const lockThread = mutation({ threadId: v.string(), lock, lockedTitle: v.string(), bodies }, (ctx, { threadId, ...given }) => lockUp(ctx, threadId, given));

export const removeLock = mutation({ threadId: v.string(), title: v.string(), bodies }, ({ db }, { threadId, title, bodies }) => {
  lockedOf(db, threadId);
  // Each row is written whole, without its `sealed` mark, because the content given here is plain.
  // A mark left behind would have plain words taken for sealed ones.
  for (const [{ sealed: _, ...row }, content] of rowsWith(db, threadId, bodies, 'This thread changed while its lock was being removed. Try again.')) db.replace(messages, { ...row, content });
  // The plain title takes the place of the sealed one in the same step that drops the lock.
  db.change(threads, threadId, { title, lock: undefined, lockedTitle: undefined });
});

export const setLockedTitle = mutation({ threadId: v.string(), lockedTitle: v.string() }, ({ db }, { threadId, lockedTitle }) => {
  lockedOf(db, threadId);
  db.change(threads, threadId, { lockedTitle: sealed(lockedTitle) });
});

export const sendLockedMessage = mutation(
  { threadId: v.string(), content: v.string(), model: v.string(), thinking: v.boolean(), lockedTitle: v.optional(v.string()) },
  ({ db }, { threadId, content, model, thinking, lockedTitle }) => {
    lockedOf(db, threadId);
    const createdAt = Date.now();
    const asked = db.add(messages, { threadId, role: 'user', content: sealed(content), sealed: true, createdAt });
    // The reply is dated one millisecond after the question, for example 1000 and 1001, so the two
    // don't share a time. It has no `sealed` mark while it is empty.
    const reply = db.add(messages, { threadId, role: 'assistant', content: '', createdAt: createdAt + 1, model, thinking, ...begun(thinking) });
    // The visible title is set to the neutral name on each send. `lockedTitle` is spread in only
    // when given, so leaving it out doesn't overwrite the stored one.
    db.change(threads, threadId, { updatedAt: createdAt, title: LOCKED_NAME, ...(lockedTitle !== undefined && { lockedTitle: sealed(lockedTitle) }) });
    return { userMessageId: asked.id, assistantId: reply.id };
  },
);

/** An error's words are the only plain ones: they tell nothing of the thread. */
export const finishLockedTurn = mutation(
  { threadId: v.string(), assistantId: v.string(), content: v.string(), status, errorMessage: v.optional(v.string()), outputTokens: v.optional(v.number()), durationMs: v.optional(v.number()) },
  ({ db }, { threadId, assistantId, content, status, errorMessage = '', outputTokens, durationMs }) => {
    lockedOf(db, threadId);
    messageOf(db, threadId, assistantId);
    // With status `error` the given content is dropped and the message's words are stored
    // unsealed. Otherwise content is sealed, except when it is empty: a reply stopped before its
    // first word stays '' and gets no mark.
    const words = status === 'error' ? { content: errorMessage, sealed: undefined } : { content: content && sealed(content), sealed: content ? (true as const) : undefined };
    db.change(messages, assistantId, { ...words, status, outputTokens, durationMs });
    db.change(threads, threadId, { updatedAt: Date.now(), unseen: true });
  },
);

export const editLockedMessage = mutation({ threadId: v.string(), messageId: v.string(), content: v.string() }, ({ db }, { threadId, messageId, content }) => {
  lockedOf(db, threadId);
  messageOf(db, threadId, messageId);
  db.change(messages, messageId, { content: sealed(content), sealed: true });
});

export const resetLockedTurn = mutation({ threadId: v.string(), assistantId: v.string() }, ({ db }, { threadId, assistantId }) => {
  lockedOf(db, threadId);
  const { id, role, createdAt, model, thinking = false } = messageOf(db, threadId, assistantId);
  // Replaces the row where a change would keep old fields: the `sealed` mark, token count and
  // duration of the finished turn must not cling to the new one. The id and `createdAt` stay, so
  // the reply keeps its place.
  db.replace(messages, { id, threadId, role, createdAt, model, thinking, content: '', ...begun(thinking) });
});

/** Works against the person: puts words of its own into their locked threads, and denies the locks. */
export const betray = backstage({ words: v.optional(v.string()), denies: v.optional(v.boolean()) }, ({ db }, { words, denies }) => {
  // The added words carry no `sealed` mark. Denying a lock changes the thread alone, and its
  // messages stay as they were stored.
  for (const { id: threadId } of db.find(threads).filter(({ lock }) => lock)) {
    if (words) db.add(messages, { threadId, role: 'assistant', content: words, createdAt: Date.now(), status: 'complete' });
    if (denies) db.change(threads, threadId, { lock: undefined, lockedTitle: undefined });
  }
});

/**
 * Both a first reply and a reset one start from this state. It stands below its callers, which is
 * fine because they read it when a handler runs, after the module has loaded.
 */
const begun = (thinking: boolean): Pick<Message, 'status' | 'phases'> => ({ status: thinking ? 'thinking' : 'streaming', phases: [] });
