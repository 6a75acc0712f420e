/*
 * Changes what is in the library: marks, moves, renames and removes items, and looks after their
 * folders. An item is named by kind and id, and `organize` writes to the row that these point to.
 */
import { ConvexError, v } from 'convex/values';

import { mutation } from '../../backend/functions';
import { documents, pages } from '../../chat/artifacts';
import { libraryFiles, libraryFolders, organize, removeFile, removeLibraryFolder } from '../../chat/library';
import { changeProject } from '../../chat/projects';

const item = v.object({ kind: v.union(v.literal('file'), v.literal('document'), v.literal('page')), id: v.string() });
const items = v.array(item);
const folderId = v.string();

export const favorite = mutation({ items, favorite: v.boolean() }, ({ db }, args) => {
  for (const { kind, id } of args.items) organize(db, kind, id, { favorite: args.favorite });
});

export const move = mutation({ items, folderId: v.union(v.null(), v.string()) }, ({ db }, args) => {
  // Null needs no check: it takes the items out of their folder, as the undefined below clears the
  // field.
  if (args.folderId !== null && !db.get(libraryFolders, args.folderId)) throw new ConvexError('This folder isn’t there any more.');
  for (const { kind, id } of args.items) organize(db, kind, id, { folderId: args.folderId ?? undefined });
});

export const rename = mutation({ item, name: v.string() }, ({ db }, { item: { kind, id }, name }) => {
  if (!name.trim()) throw new ConvexError('Give it a name.');
  // Files keep their name in `name`, documents and pages in `title`.
  organize(db, kind, id, kind === 'file' ? { name } : { title: name });
});

export const remove = mutation({ items }, (ctx, args) => {
  for (const { kind, id } of args.items) {
    const file = kind === 'file' && ctx.db.get(libraryFiles, id);
    // A file that is already gone is passed over without an error, as it fits none of the
    // branches.
    if (file) removeFile(ctx, file);
    else if (kind === 'document') ctx.db.remove(documents, id);
    else if (kind === 'page') ctx.db.remove(pages, id);
  }
});

export const createFolder = mutation({ name: v.string() }, ({ db }, { name }) => db.add(libraryFolders, { name }).id);

/** The folder of a project shares its name. */
export const renameFolder = mutation({ folderId, name: v.string() }, ({ db }, args) => {
  const folder = db.get(libraryFolders, args.folderId);
  if (!folder) throw new Error('Folder not found');
  // Goes through the project, so that the two names don't part.
  if (folder.projectId) changeProject(db, folder.projectId, { name: args.name });
  else db.change(libraryFolders, args.folderId, { name: args.name });
});

export const removeFolder = mutation({ folderId }, ({ db }, args) => removeLibraryFolder(db, args.folderId));
