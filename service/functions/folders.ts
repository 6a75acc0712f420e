import { ConvexError, v } from 'convex/values';

import { mutation, query } from '../backend/functions';
import type { Reader } from '../backend/tables';
import { folderOf, folders, threads } from '../chat/rows';

const MOST_FOLDERS = 50;

const inOrder = (db: Reader) => db.find(folders).sort((a, b) => a.order - b.order);

export const listForCurrentUser = query({}, ({ db }) => inOrder(db));

export const createFolder = mutation({ name: v.string() }, ({ db }, { name }) => {
  const others = inOrder(db);
  if (others.length >= MOST_FOLDERS) throw new ConvexError(`You can have up to ${MOST_FOLDERS} projects.`);
  return db.add(folders, { name, order: (others.at(-1)?.order ?? -1) + 1 }).id;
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
