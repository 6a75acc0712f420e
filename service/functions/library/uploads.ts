import { v } from 'convex/values';

import { backstage, mutation } from '../../backend/functions';
import { table, type Reader, type Writer } from '../../backend/tables';
import { libraryFiles, removeFile, type LibraryFile } from '../../chat/library';

/** How full the library is said to be. */
const rooms = table<{ id: 'room'; isFull: boolean }>('libraryRoom');

const file = { name: v.string(), type: v.string(), sha256: v.optional(v.string()), folderId: v.optional(v.string()) };

const withHash = (db: Reader, sha256: string | undefined) => (sha256 === undefined ? undefined : db.find(libraryFiles, { sha256 })[0]);

type Placing = { name: string; type: string; folderId?: string };

/** Each file stays where and as it was put. One whose bytes the library has is made of those. */
function kept(db: Writer, known: LibraryFile, { name, type, folderId }: Placing) {
  const { storageId, size, sha256, width, height, thumbId, thumbFailed } = known;
  const same = db.find(libraryFiles, { storageId, name, folderId })[0];
  if (same) return { kind: 'kept', file: { storageId, fileId: same.id } };
  const bytes = { storageId, size, sha256, width, height, thumbId, thumbFailed };
  const { id } = db.add(libraryFiles, { ...bytes, name, type, folderId, createdAt: Date.now() });
  return { kind: 'kept', file: { storageId, fileId: id, fresh: true } };
}

const FULL = { kind: 'refused', reason: 'storage_full', message: 'Your library is full. Delete some files, or get more storage.' };

export const begin = mutation({ ...file, size: v.number(), thumb: v.optional(v.literal(true)) }, ({ db, files }, { sha256, thumb, ...placing }) => {
  const known = withHash(db, sha256);
  if (known) return kept(db, known, placing);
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
      return kept(db, known, record);
    }
    return kept(db, db.add(libraryFiles, { ...record, size: bytes.length, createdAt: Date.now() }), record);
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
