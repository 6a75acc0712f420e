/*
 * Shows a thread's pending ask to the phone and records how it ended. An ask is open as long as it
 * has no outcome; answer, decline and withdraw each set one, which closes it. The first two call
 * openAsk beforehand, since an ask that is closed must not get a second outcome.
 */
import { v } from 'convex/values';

import { backstage, mutation, query } from '../backend/functions';
import { openAsk, openSealed, pendingAsk, secureAsks } from '../chat/secure-asks';
import { threadOf } from '../chat/rows';

export const pending = query({ threadId: v.string() }, ({ db }, { threadId }) => {
  threadOf(db, threadId);
  const ask = pendingAsk(db, threadId);
  if (!ask) return null;
  const { id, label, site, device, key, kind, length } = ask;
  return { id, label, site, device, key, kind, length };
});

/** Hands a sealed answer to the computer, which types it in. */
export const answer = mutation({ id: v.string(), sealed: v.object({ key: v.string(), iv: v.string(), data: v.string() }) }, ({ db }, { id, sealed }) => {
  openAsk(db, id);
  // Only the number of characters is stored, never the text: 'open sesame' leaves 11 behind. If
  // opening fails, the throw comes before the change and the ask stays open.
  db.change(secureAsks, id, { outcome: { kind: 'entered', characters: openSealed(id, sealed).length } });
});

export const decline = mutation({ id: v.string() }, ({ db }, { id }) => {
  openAsk(db, id);
  db.change(secureAsks, id, { outcome: { kind: 'declined' } });
});

/** The program on the computer needs it no longer. */
export const withdraw = backstage({}, ({ db }) => {
  for (const { id, outcome } of db.find(secureAsks)) if (!outcome) db.change(secureAsks, id, { outcome: { kind: 'withdrawn' } });
});
