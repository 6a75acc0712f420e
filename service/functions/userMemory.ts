/*
 * Lets a person list, add, edit and forget memories and their sources, with a wait built into each
 * action. Listings read first and wait afterwards; writes wait first and open their transaction
 * afterwards, so they act on the state after the wait. No transaction spans a wait.
 */
import { ConvexError, v } from 'convex/values';

import { action } from '../backend/functions';
import { takeTime } from '../backend/take-time';
import { memories, open, sources } from '../chat/memories';
import { endSync } from './memoryIndex';

/** Lists are read at once and arrive late, so they may be older than what has changed meanwhile. */
const TAKES = 1000;
const PAGE = 20;
const MOST = 500;

export const listMemories = action({}, async (ctx) => {
  const all = ctx.transact((inner) => open(inner).find(memories));
  await takeTime(ctx, TAKES);
  // The total is counted before the cut: with 620 memories, 500 are returned and `totalItems` says
  // 620.
  return { memories: all.slice(0, MOST), totalItems: all.length };
});

export const addMemory = action({ content: v.string(), isStatic: v.boolean() }, async (ctx, { content, isStatic }) => {
  await takeTime(ctx, TAKES);
  if (!content.trim()) throw new ConvexError('Write down what Korvu should remember.');
  return ctx.transact((inner) => open(inner).add(memories, { memory: content, isStatic, updatedAt: Date.now() }));
});

export const editMemory = action({ id: v.string(), content: v.string() }, async (ctx, { id, content }) => {
  await takeTime(ctx, TAKES);
  return ctx.transact((inner) => {
    const db = open(inner);
    // Looked up after the wait and in the same transaction as the change, so a memory removed
    // meanwhile gives this error.
    if (!db.get(memories, id)) throw new ConvexError('That memory is gone.');
    return db.change(memories, id, { memory: content, updatedAt: Date.now() });
  });
});

export const forgetMemory = action({ id: v.string() }, async (ctx, { id }) => {
  await takeTime(ctx, TAKES / 2);
  ctx.transact((inner) => open(inner).remove(memories, id));
});

export const listSources = action({ page: v.number() }, async (ctx, { page }) => {
  const all = ctx.transact((inner) => open(inner).find(sources)).reverse();
  await takeTime(ctx, TAKES / 2);
  // Pages count from 1: with 45 sources, page 2 is `slice(20, 40)` and there are 3 pages. Without
  // sources there are 0 pages.
  return { sources: all.slice((page - 1) * PAGE, page * PAGE), page, totalPages: Math.ceil(all.length / PAGE), totalItems: all.length };
});

export const deleteSource = action({ id: v.string() }, async (ctx, { id }) => {
  await takeTime(ctx, TAKES / 2);
  ctx.transact((inner) => open(inner).remove(sources, id));
});

export const forgetEverything = action({}, async (ctx) => {
  await takeTime(ctx, TAKES);
  return ctx.transact((inner) => {
    const db = open(inner);
    endSync(db);
    // Both lists are taken before anything is removed, because the loops and the returned counts
    // need them.
    const gone = { memories: db.find(memories), documents: db.find(sources) };
    for (const { id } of gone.memories) db.remove(memories, id);
    for (const { id } of gone.documents) db.remove(sources, id);
    return { memories: gone.memories.length, documents: gone.documents.length };
  });
});
