import { ConvexError, v } from 'convex/values';

import { mutation, query } from '../backend/functions';
import { folderOf, folders, threads } from '../chat/rows';

const MOST_FOLDERS = 50;

export const listForCurrentUser = query({}, ({ db }) => db.find(folders).sort((a, b) => a.order - b.order));

export const createFolder = mutation({ name: v.string() }, ({ db }, { name }) => {
  const order = db.find(folders).length;
  if (order >= MOST_FOLDERS) throw new ConvexError(`You can have up to ${MOST_FOLDERS} projects.`);
  return db.add(folders, { name, order }).id;
});

export const renameFolder = mutation({ folderId: v.string(), name: v.string() }, ({ db }, { folderId, name }) => {
  folderOf(db, folderId);
  db.change(folders, folderId, { name });
});

/** Its threads stay. */
export const deleteFolder = mutation({ folderId: v.string() }, ({ db }, { folderId }) => {
  folderOf(db, folderId);
  for (const { id } of db.find(threads, { folderId })) db.change(threads, id, { folderId: undefined });
  db.remove(folders, folderId);
});
