import { v } from 'convex/values';

import { mutation } from '../../backend/functions';
import { checkCount } from '../../chat/measured';
import { messageOf, messages } from '../../chat/rows';

const size = v.object({
  messageId: v.string(),
  kind: v.union(v.literal('visual'), v.literal('diagram')),
  key: v.string(),
  width: v.number(),
  height: v.number(),
});

/** A page has one size for each width at which it was shown, a diagram only one. */
export const record = mutation({ threadId: v.string(), sizes: v.array(size) }, ({ db }, { threadId, sizes }) => {
  checkCount(sizes);
  for (const { messageId, ...size } of sizes) {
    const { cardSizes = [] } = messageOf(db, threadId, messageId);
    const others = cardSizes.filter(({ kind, key, width }) => kind !== size.kind || key !== size.key || (kind === 'visual' && width !== size.width));
    db.change(messages, messageId, { cardSizes: [...others, size] });
  }
});
