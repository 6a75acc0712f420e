/*
 * Remembers on each message how large its pictures are, with one size for each picture address.
 */
import { v } from 'convex/values';

import { mutation } from '../../backend/functions';
import { checkCount } from '../../chat/measured';
import { messageOf, messages } from '../../chat/rows';

const size = v.object({ messageId: v.string(), url: v.string(), width: v.number(), height: v.number() });

export const record = mutation({ threadId: v.string(), sizes: v.array(size) }, ({ db }, { threadId, sizes }) => {
  checkCount(sizes);
  for (const { messageId, ...size } of sizes) {
    const { pictureSizes = [] } = messageOf(db, threadId, messageId);
    // The row is read again for each size, so several pictures of one message in a single call all
    // stay.
    db.change(messages, messageId, { pictureSizes: [...pictureSizes.filter(({ url }) => url !== size.url), size] });
  }
});
