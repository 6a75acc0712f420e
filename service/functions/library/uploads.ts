import { v } from 'convex/values';

import { backstage, mutation } from '../../backend/functions';
import { table, type Reader } from '../../backend/tables';

export type LibraryFile = {
  id: string;
  storageId: string;
  name: string;
  type: string;
  size: number;
  sha256?: string;
  width?: number;
  height?: number;
  thumbId?: string;
  folderId?: string;
  createdAt: number;
};

/** The files of a person's library. */
export const libraryFiles = table<LibraryFile>('libraryFiles');

/** How full the library is said to be. */
const rooms = table<{ id: 'room'; isFull: boolean }>('libraryRoom');

const file = { name: v.string(), type: v.string(), sha256: v.optional(v.string()), folderId: v.optional(v.string()) };

const withHash = (db: Reader, sha256: string | undefined) => (sha256 === undefined ? undefined : db.find(libraryFiles, { sha256 })[0]);

const kept = ({ id, storageId }: LibraryFile) => ({ kind: 'kept', file: { storageId, fileId: id } });

const FULL = { kind: 'refused', reason: 'storage_full', message: 'Your library is full. Delete some files, or get more storage.' };

export const begin = mutation({ ...file, size: v.number(), thumb: v.optional(v.literal(true)) }, ({ db, files }, { sha256, thumb }) => {
  const known = withHash(db, sha256);
  if (known) return kept(known);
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
      return kept(known);
    }
    return kept(db.add(libraryFiles, { ...record, size: bytes.length, createdAt: Date.now() }));
  },
);

export const discard = mutation({ fileId: v.string() }, ({ db, files }, { fileId }) => {
  const gone = db.get(libraryFiles, fileId);
  if (!gone) return;
  db.remove(libraryFiles, fileId);
  files.remove(gone.storageId);
  if (gone.thumbId) files.remove(gone.thumbId);
});

/** Lets the library refuse new files, or take them again. */
export const setFull = backstage({ isFull: v.boolean() }, ({ db }, { isFull }) => db.replace(rooms, { id: 'room', isFull }));

/** What the library holds. */
export const all = backstage({}, ({ db }) => db.find(libraryFiles));
