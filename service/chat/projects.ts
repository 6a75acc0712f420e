/*
 * Adds projects and changes their fields, stamping the time of each change.
 */
import type { Writer } from '../backend/tables';
import { folderOf, folders, type Folder } from './rows';

/** It comes last. */
export function startProject(db: Writer, about: Pick<Folder, 'name' | 'description'>): string {
  // The -1 gives the first project order 0. Gaps stay: after 0 and 4 comes 5.
  const order = Math.max(-1, ...db.find(folders).map((folder) => folder.order)) + 1;
  const now = Date.now();
  return db.add(folders, { ...about, order, createdAt: now, updatedAt: now }).id;
}

export function changeProject(db: Writer, projectId: string, fields: Partial<Pick<Folder, 'name' | 'description' | 'instructions'>>): void {
  // Called only because it throws when the project doesn't exist.
  folderOf(db, projectId);
  db.change(folders, projectId, { ...fields, updatedAt: Date.now() });
}
