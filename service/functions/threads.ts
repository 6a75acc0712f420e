import { v } from 'convex/values';

import { backstage, mutation, query } from '../backend/functions';
import { newId } from '../backend/tables';
import { isLive, LIVE, messageOf, messages, streams, threadOf, threads, type Message } from '../chat/rows';
import { seedThread } from '../chat/seed';

export const listForCurrentUser = query({}, ({ db }) =>
  db
    .find(threads)
    .filter(({ incognito }) => !incognito)
    .sort((a, b) => b.updatedAt - a.updatedAt)
    .map(({ id, title, titleStatus, createdAt, updatedAt, unseen, branchedFromThreadId }) => ({ id, title, titleStatus, createdAt, updatedAt, unseen, branchedFromThreadId, locked: false })),
);

export const runningThreadIds = query({}, ({ db }) => [...new Set(LIVE.flatMap((status) => db.find(messages, { status }).map(({ threadId }) => threadId)))]);

export const markThreadSeen = mutation({ threadId: v.string() }, ({ db }, { threadId }) => {
  if (threadOf(db, threadId).unseen) db.change(threads, threadId, { unseen: false });
});

export const branchThread = mutation({ threadId: v.string(), messageId: v.string() }, ({ db }, { threadId, messageId }) => {
  const { title } = threadOf(db, threadId);
  messageOf(db, threadId, messageId);
  const now = Date.now();
  const branch = db.add(threads, { title, titleStatus: 'ready', createdAt: now, updatedAt: now, unseen: false, branchedFromThreadId: threadId });
  const rows = db.find(messages, { threadId });
  for (const row of rows.slice(0, rows.findIndex(({ id }) => id === messageId) + 1)) {
    const { streamId = '', ...copy }: Message = { ...row, id: newId(), threadId: branch.id };
    // A reply still being written goes on in its own thread only.
    db.add(messages, isLive(row) ? { ...copy, content: db.get(streams, streamId)?.text ?? row.content, status: 'stopped' } : copy);
  }
  return { threadId: branch.id };
});

export const rollbackToMessage = mutation({ threadId: v.string(), messageId: v.string() }, ({ db }, { threadId, messageId }) => {
  messageOf(db, threadId, messageId);
  const rows = db.find(messages, { threadId });
  for (const { id, streamId } of rows.slice(rows.findIndex(({ id }) => id === messageId) + 1)) {
    db.remove(messages, id);
    if (streamId) db.remove(streams, streamId);
  }
});

/** Makes a finished thread with so many questions and answers, for looking at long ones and for measuring. */
export const seed = backstage({ title: v.string(), turns: v.number() }, (ctx, { title, turns }) => seedThread(ctx, title, turns));
