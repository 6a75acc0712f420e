/*
 * Lists, creates, renames and deletes an account's projects, whose rows are kept in `folders`.
 * Creating and renaming go through the shared project helpers, while deleting unties threads and
 * library files here before the row itself goes.
 */
import { ConvexError, v } from 'convex/values';

import { mutation, query } from '../backend/functions';
import { projectFolder, removeLibraryFolder } from '../chat/library';
import { changeProject, startProject } from '../chat/projects';
import { folderOf, folders, threads } from '../chat/rows';

const MOST_FOLDERS = 50;

export const listForCurrentUser = query({}, ({ db }) =>
  db
    .find(folders)
    .sort((a, b) => a.order - b.order)
    .map(({ id, name, order, createdAt, updatedAt }) => ({ id, name, order, createdAt, updatedAt })),
);

export const createFolder = mutation({ name: v.string() }, ({ db }, { name }) => {
  // Checked before the new one is added: with 49 projects the 50th is still made, with 50 the call
  // is refused.
  if (db.find(folders).length >= MOST_FOLDERS) throw new ConvexError(`You can have up to ${MOST_FOLDERS} projects.`);
  return startProject(db, { name });
});

export const renameFolder = mutation({ folderId: v.string(), name: v.string() }, ({ db }, { folderId, name }) =>
  changeProject(db, folderId, { name }),
);

/** Its threads stay, and so do its files. */
export const deleteFolder = mutation({ folderId: v.string() }, ({ db }, { folderId }) => {
  folderOf(db, folderId);
  // Clears the link in each thread, so that none points to a project that is gone.
  for (const { id } of db.find(threads, { folderId })) db.change(threads, id, { folderId: undefined });
  const files = projectFolder(db, folderId);
  if (files) removeLibraryFolder(db, files.id);
  db.remove(folders, folderId);
});
