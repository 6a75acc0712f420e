import { v } from 'convex/values';

import { mutation } from '../backend/functions';
import { threadOf, waiting } from '../chat/rows';
import { nextTurnSoon } from '../chat/turns';

/** Waits until the reply under way comes to a good place to take it up; with none under way, it becomes the next turn. */
export const steer = mutation({ threadId: v.string(), content: v.string() }, (ctx, { threadId, content }) => {
  threadOf(ctx.db, threadId);
  ctx.db.add(waiting, { threadId, content, options: { model: 'Auto', thinking: false, routed: true }, createdAt: Date.now(), steer: true });
  nextTurnSoon(ctx, threadId);
});
