/*
 * Lists threads and carries out what a person does to one: naming, pinning, sharing, filing,
 * branching, rolling back and deleting. The mutations that take a thread or message look it up
 * first, before they write. Deleting goes through the helpers for threads and messages rather than
 * removing rows here. Temporary chats are kept out of the list and have a clearing of their own.
 */
import { ConvexError, v } from 'convex/values';

import { backstage, mutation, query } from '../backend/functions';
import { newId } from '../backend/tables';
import { waitingTasks } from '../chat/code-sessions';
import { deleteMessage, deleteThread as removeThread } from '../chat/delete-thread';
import { fillDemo } from '../chat/demo';
import { folderOf, isLive, LIVE, messageOf, messages, savedControls, streams, threadOf, threads, type Message, type Thread } from '../chat/rows';
import { removeMade } from '../chat/making';
import { seedList, seedThread } from '../chat/seed';
import { writeTitle } from '../chat/turns';

/** A temporary chat that nobody has written in for so long was left behind. */
const LEFT_BEHIND = 24 * 3600_000;

export const listForCurrentUser = query({}, ({ db }) => {
  const waiting = waitingTasks(db);
  // Sums up a thread's waiting code tasks: three of them give a count of 3 with the state of the
  // first, none gives undefined.
  const codeOf = (id: string) => {
    const [first, ...others] = waiting.filter(({ threadId }) => threadId === id);
    return first && { count: 1 + others.length, state: first.state };
  };
  // Newest change first. The lock itself isn't sent, only whether there is one.
  return db
    .find(threads)
    .filter(({ incognito }) => !incognito)
    .sort((a, b) => b.updatedAt - a.updatedAt)
    .map(({ id, title, titleStatus, createdAt, updatedAt, unseen, folderId, pinnedAt, branchedFromThreadId, lock, lockedTitle }) => ({
      ...{ id, title, titleStatus, createdAt, updatedAt, unseen, folderId, pinnedAt, branchedFromThreadId, lockedTitle },
      locked: lock !== undefined,
      code: codeOf(id),
    }));
});

/**
 * A thread with several live messages is listed once, thanks to the Set.
 */
export const runningThreadIds = query({}, ({ db }) => [...new Set(LIVE.flatMap((status) => db.find(messages, { status }).map(({ threadId }) => threadId)))]);

export const markThreadSeen = mutation({ threadId: v.string() }, ({ db }, { threadId }) => {
  // Writes only if there is something to clear, so looking at a seen thread again changes no row.
  if (threadOf(db, threadId).unseen) db.change(threads, threadId, { unseen: false });
});

export const updateThread = mutation({ threadId: v.string(), title: v.string() }, ({ db }, { threadId, title }) => {
  threadOf(db, threadId);
  if (!title.trim()) throw new ConvexError('Title cannot be empty');
  // Marking the title ready settles its status along with the text. The new updatedAt also moves
  // the thread up in the list.
  db.change(threads, threadId, { title: title.trim(), titleStatus: 'ready', updatedAt: Date.now() });
});

export const regenerateTitle = mutation({ threadId: v.string() }, (ctx, { threadId }) => {
  threadOf(ctx.db, threadId);
  // Builds on the first question, cut to 60 characters. A thread with no question, or an empty
  // one, gets 'New chat'.
  writeTitle(ctx, threadId, ctx.db.find(messages, { threadId, role: 'user' })[0]?.content.slice(0, 60) || 'New chat');
});

export const setPinned = mutation({ threadId: v.string(), pinned: v.boolean() }, ({ db }, { threadId, pinned }) => {
  threadOf(db, threadId);
  // The time of pinning is the mark itself, so pinning again renews it and unpinning removes it.
  db.change(threads, threadId, { pinnedAt: pinned ? Date.now() : undefined });
});

export const shareThread = mutation({ threadId: v.string() }, ({ db }, { threadId }) => {
  // Sharing again returns the same id, so what was shared earlier stays valid.
  const shareId = threadOf(db, threadId).shareId ?? newId();
  db.change(threads, threadId, { shareId });
  return { shareId };
});

export const deleteThread = mutation({ threadId: v.string() }, ({ db }, { threadId }) => {
  threadOf(db, threadId);
  removeThread(db, threadId);
});

export const setFolder = mutation({ threadId: v.string(), folderId: v.union(v.string(), v.null()) }, ({ db }, { threadId, folderId }) => {
  threadOf(db, threadId);
  // Null means no folder and needs no lookup; it is stored as undefined below.
  if (folderId !== null) folderOf(db, folderId);
  db.change(threads, threadId, { folderId: folderId ?? undefined });
});

/** Deletes a temporary chat with what was made in it. Without one it clears those that were left behind, but not what another phone has open. */
export const purgeIncognito = mutation({ threadId: v.optional(v.string()) }, ({ db }, { threadId }) => {
  // With an id, only that thread matches, whatever its age. Without one, a chat last updated 25
  // hours ago matches and one from 23 hours ago stays.
  const isOver = ({ id, updatedAt }: Thread) => (threadId === undefined ? updatedAt < Date.now() - LEFT_BEHIND : id === threadId);
  for (const { id } of db.find(threads, { incognito: true }).filter(isOver)) {
    // A branch goes on with what was made.
    if (db.find(threads, { branchedFromThreadId: id }).length === 0) removeMade(db, id);
    removeThread(db, id);
  }
});

export const branchThread = mutation({ threadId: v.string(), messageId: v.string() }, ({ db }, { threadId, messageId }) => {
  const { title, folderId, device } = threadOf(db, threadId);
  messageOf(db, threadId, messageId);
  const now = Date.now();
  // The branch takes over title, folder and device, but not the pin, the share id or the lock.
  const branch = db.add(threads, { title, folderId, device, titleStatus: 'ready', createdAt: now, updatedAt: now, unseen: false, branchedFromThreadId: threadId });
  const rows = db.find(messages, { threadId });
  // Copies up to and including the chosen message: if it is the third, slice(0, 3) takes three.
  // This relies on find giving the messages in the order of the thread.
  for (const row of rows.slice(0, rows.findIndex(({ id }) => id === messageId) + 1)) {
    // The streamId is taken out, so the copy never points at the stream of the original. It only
    // serves to fetch the text written so far.
    const { streamId = '', ...copy }: Message = { ...row, id: newId(), threadId: branch.id };
    // A reply still being written goes on in its own thread only.
    db.add(messages, isLive(row) ? { ...copy, content: db.get(streams, streamId)?.text ?? row.content, status: 'stopped' } : copy);
    // Saved controls hang on the message id, so they are copied under the new one; otherwise the
    // branch would show them unset.
    for (const saved of db.find(savedControls, { messageId: row.id })) db.add(savedControls, { ...saved, id: newId(), threadId: branch.id, messageId: copy.id });
  }
  return { threadId: branch.id };
});

export const rollbackToMessage = mutation({ threadId: v.string(), messageId: v.string() }, ({ db }, { threadId, messageId }) => {
  messageOf(db, threadId, messageId);
  const rows = db.find(messages, { threadId });
  // The chosen message stays and the later ones go. For an unknown id, findIndex gives -1 and the
  // slice would begin at 0, taking the whole thread, which is why messageOf is asked first.
  for (const row of rows.slice(rows.findIndex(({ id }) => id === messageId) + 1)) deleteMessage(db, row);
});

/** Makes a finished thread with so many questions and answers, for looking at long ones and for measuring. */
export const seed = backstage({ title: v.string(), turns: v.number() }, (ctx, { title, turns }) => seedThread(ctx, title, turns));

/** Adds so many empty threads, for looking at long lists and for measuring them. */
export const seedMany = backstage({ count: v.number() }, (ctx, { count }) => seedList(ctx, count));

/** Adds the conversations and projects that the demo account begins with. */
export const demo = backstage({}, (ctx) => fillDemo(ctx));
