/*
 * Keeps the messages that wait for their turn in a thread. `enqueue` stores one and then calls
 * `nextTurnSoon`, and until it is taken or removed `listForThread` shows it.
 */
import { v } from 'convex/values';

import { mutation, query } from '../backend/functions';
import { threadOf, waiting } from '../chat/rows';
import { sending } from '../chat/sending';
import { nextTurnSoon } from '../chat/turns';
import { countUploads } from '../chat/uploads';

/**
 * Of the stored options only the model is given out, and attachments are cut down to four fields.
 */
export const listForThread = query({ threadId: v.string() }, ({ db }, { threadId }) =>
  db.find(waiting, { threadId }).map(({ id, content, createdAt, attachments = [], options, steer }) => ({
    id,
    content,
    createdAt,
    attachments: attachments.map(({ id, name, size, type }) => ({ id, name, size, type })),
    model: options.model,
    steer,
  })),
);

export const enqueue = mutation({ ...sending, threadId: v.string() }, (ctx, { threadId, ...message }) => {
  // Looked up before anything is counted or stored; the result itself isn't needed.
  threadOf(ctx.db, threadId);
  countUploads(ctx.db, message.attachments);
  ctx.db.add(waiting, { ...message, threadId, createdAt: Date.now(), steer: false });
  nextTurnSoon(ctx, threadId);
});

export const remove = mutation({ queuedId: v.string() }, ({ db }, { queuedId }) => db.remove(waiting, queuedId));
