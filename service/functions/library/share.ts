import { v } from 'convex/values';

import { mutation, query } from '../../backend/functions';
import { newId } from '../../backend/tables';
import { documents, pages } from '../../chat/artifacts';
import { libraryFiles, organize } from '../../chat/library';

const fileId = v.string();

export const start = mutation({ fileId }, ({ db }, args) => {
  const shareId = db.get(libraryFiles, args.fileId)?.shareId ?? newId().slice(0, 12);
  organize(db, 'file', args.fileId, { shareId });
  return shareId;
});

export const stop = mutation({ fileId }, ({ db }, args) => organize(db, 'file', args.fileId, { shareId: undefined }));

/** What a share link of this account leads to: the address of a file, or a text. Null when there is none. */
export const open = query({ kind: v.string(), token: v.string() }, ({ db, files }, { kind, token }) => {
  if (kind === 'file') {
    const file = db.find(libraryFiles, { shareId: token })[0];
    return file ? { url: `${files.url(file.storageId)}/${encodeURIComponent(file.name)}` } : null;
  }
  const made = (kind === 'doc' ? db.find(documents, { shortId: token }) : db.find(pages, { shortId: token }))[0];
  return made ? { title: made.title, content: made.content } : null;
});
