import { v } from 'convex/values';

import { backstage, mutation, query } from '../backend/functions';
import { newId } from '../backend/tables';
import { documents } from '../chat/artifacts';
import { revise, tailOf } from '../chat/making';

const documentId = v.string();

export const getDocument = query({ documentId }, ({ db }, args) => db.get(documents, args.documentId) ?? null);

/** The last lines of a document, also while it is being written. */
export const getDocumentTail = query({ documentId, lines: v.number() }, ({ db }, args) => tailOf(db.get(documents, args.documentId), args.lines));

export const updateDocumentContent = mutation({ documentId, content: v.string() }, (ctx, args) =>
  revise(ctx, { documentId: args.documentId }, args.content, { by: 'user', how: 'edited' }),
);

/** The texts of all documents as they are kept, by title. */
export const texts = backstage({}, ({ db }) => Object.fromEntries(db.find(documents).map(({ title, content }) => [title, content])));

/** The id under which everyone can read a document. */
export const ensureDocumentShareId = mutation({ documentId }, ({ db }, args) => {
  const shortId = db.get(documents, args.documentId)?.shortId || newId().slice(0, 8);
  db.change(documents, args.documentId, { shortId });
  return { shortId };
});
