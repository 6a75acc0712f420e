/*
 * Keeps the values of controls shown inside messages, so that they can be listed again for a
 * thread. A value is found by message, block and control together, and save adds, changes or
 * removes it on that basis.
 */
import { v } from 'convex/values';

import { mutation, query } from '../backend/functions';
import { messageOf, savedControls, threadOf } from '../chat/rows';

const change = v.object({
  control: v.string(),
  kind: v.string(),
  block: v.number(),
  reset: v.optional(v.boolean()),
  value: v.optional(v.any()),
  label: v.optional(v.string()),
  says: v.optional(v.string()),
  ifAbsent: v.optional(v.boolean()),
});

export const listForThread = query({ threadId: v.string() }, ({ db }, { threadId }) => {
  threadOf(db, threadId);
  return db.find(savedControls, { threadId }).map(({ messageId, block, control, value }) => ({ messageId, block, control, value }));
});

/** A change that gives way to a value already there counts as saved, or the phone would keep its own for ever. */
export const save = mutation({ threadId: v.string(), messageId: v.string(), changes: v.array(change) }, ({ db }, { threadId, messageId, changes }) => {
  messageOf(db, threadId, messageId);
  // A change without a value is stored as null, so the row always has one.
  for (const { control, block, reset, value = null, ifAbsent } of changes) {
    const saved = db.find(savedControls, { messageId, block, control })[0];
    // A reset wins over a value sent along with it, and resetting what was never saved does
    // nothing.
    if (reset) {
      if (saved) db.remove(savedControls, saved.id);
    } else if (!saved) db.add(savedControls, { threadId, messageId, block, control, value });
    else if (!ifAbsent) db.change(savedControls, saved.id, { value });
  }
  // Counts the changes received, not the rows written: with three changes, one of them giving way
  // through ifAbsent, the answer is still 3.
  return { saved: changes.length };
});
