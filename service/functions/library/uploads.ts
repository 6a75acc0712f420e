import { v } from 'convex/values';

import { backstage, mutation } from '../../backend/functions';
import { table, type Reader, type Writer } from '../../backend/tables';
import { libraryFiles, type LibraryFile } from '../../chat/library';
import { removeFile } from './organize';

/** How full the library is said to be. */
const rooms = table<{ id: 'room'; isFull: boolean }>('libraryRoom');

const file = { name: v.string(), type: v.string(), sha256: v.optional(v.string()), folderId: v.optional(v.string()) };

const withHash = (db: Reader, sha256: string | undefined) => (sha256 === undefined ? undefined : db.find(libraryFiles, { sha256 })[0]);

/** A file that the library knew goes into the folder that it is now sent to. */
function kept(db: Writer, { id, storageId }: LibraryFile, folderId?: string) {
  if (folderId) db.change(libraryFiles, id, { folderId });
  return { kind: 'kept', file: { storageId, fileId: id } };
}

const FULL = { kind: 'refused', reason: 'storage_full', message: 'Your library is full. Delete some files, or get more storage.' };

export const begin = mutation({ ...file, size: v.number(), thumb: v.optional(v.literal(true)) }, ({ db, files }, { sha256, thumb, folderId }) => {
  const known = withHash(db, sha256);
  if (known) return kept(db, known, folderId);
  if (db.get(rooms, 'room')?.isFull) return FULL;
  return { kind: 'upload', url: files.uploadUrl(), ...(thumb && { thumbUrl: files.uploadUrl() }) };
});

export const finish = mutation(
  { ...file, storageId: v.string(), width: v.optional(v.number()), height: v.optional(v.number()), thumbId: v.optional(v.string()) },
  ({ db, files }, record) => {
    const bytes = files.read(record.storageId)?.bytes;
    if (!bytes) return { kind: 'refused', reason: 'missing', message: 'That file didn’t arrive. Try again.' };
    // The same file may have been sent twice at once: the first to arrive stays.
    const known = withHash(db, record.sha256);
    if (known) {
      files.remove(record.storageId);
      return kept(db, known, record.folderId);
    }
    return kept(db, db.add(libraryFiles, { ...record, size: bytes.length, createdAt: Date.now() }));
  },
);

export const discard = mutation({ fileId: v.string() }, (ctx, { fileId }) => {
  const gone = ctx.db.get(libraryFiles, fileId);
  if (gone) removeFile(ctx, gone);
});

/** Lets the library refuse new files, or take them again. */
export const setFull = backstage({ isFull: v.boolean() }, ({ db }, { isFull }) => db.replace(rooms, { id: 'room', isFull }));

/** What the library holds. */
export const all = backstage({}, ({ db }) => db.find(libraryFiles));
