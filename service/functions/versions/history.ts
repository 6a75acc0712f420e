/*
 * Lists, reads and restores the saved versions of a document or an html thing. Restoring goes
 * through `revise`, so the old text becomes a new version on top and the later ones stay in the
 * history.
 */
import { v } from 'convex/values';

import { mutation, query } from '../../backend/functions';
import { documents } from '../../chat/artifacts';
import { idOf, revise, versions } from '../../chat/making';

const thing = v.union(v.object({ documentId: v.string() }), v.object({ htmlId: v.string() }));
const versionId = v.string();

/** Newest first, without their texts. */
export const list = query({ thing }, ({ db }, args) =>
  db.find(versions, { thing: idOf(args.thing) }).map(({ title, content, thing, ...about }) => about).reverse(),
);

export const get = query({ versionId }, ({ db }, args) => db.get(versions, args.versionId) ?? null);

/** Makes the text of an earlier version the newest one. */
export const restore = mutation({ versionId }, (ctx, args) => {
  const version = ctx.db.get(versions, args.versionId);
  if (!version) throw new Error('Version not found');
  const { title, content, number } = version;
  const id = version.thing;
  // A version holds only the bare id of its thing, so the documents table decides the kind: an id
  // not found there is taken as html.
  const restored = ctx.db.get(documents, id) ? { documentId: id } : { htmlId: id };
  revise(ctx, restored, content, { by: 'user', how: 'restored', restoredFrom: number, title });
});
