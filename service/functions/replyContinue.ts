/*
 * Looks the message up within the given thread and hands it to carryOn, which does the continuing.
 */
import { v } from 'convex/values';

import { mutation } from '../backend/functions';
import { messageOf } from '../chat/rows';
import { carryOn } from '../chat/turns';

export const continueAssistantMessage = mutation({ threadId: v.string(), messageId: v.string() }, (ctx, { threadId, messageId }) => {
  carryOn(ctx, messageOf(ctx.db, threadId, messageId));
});
