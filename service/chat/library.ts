import { ConvexError } from 'convex/values';

import type { MutationContext } from '../backend/functions';
import { table, type Reader, type Writer } from '../backend/tables';
import { documents, pages } from './artifacts';
import { folders } from './rows';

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
  /** No small copy could be made. */
  thumbFailed?: boolean;
  folderId?: string;
  favorite?: boolean;
  /** Under which everyone can have it. */
  shareId?: string;
  /** The thread that it was sent in. */
  threadId?: string;
  createdAt: number;
  updatedAt?: number;
};

/** Holds things of every kind. One of a project is called as the project is. */
type LibraryFolder = { id: string; name: string; projectId?: string };

export const libraryFiles = table<LibraryFile>('libraryFiles');
export const libraryFolders = table<LibraryFolder>('libraryFolders');

/** The folder of a project in the library, if it has one yet. */
export const projectFolder = (db: Reader, projectId: string) => db.find(libraryFolders, { projectId })[0];

export const ensureProjectFolder = (db: Writer, projectId: string): string =>
  (projectFolder(db, projectId) ?? db.add(libraryFolders, { name: '', projectId })).id;

/** Without those of projects that are gone. */
export const libraryFoldersOf = (db: Reader) =>
  db.find(libraryFolders).flatMap((folder) => {
    if (!folder.projectId) return folder;
    const project = db.get(folders, folder.projectId);
    return project ? { ...folder, name: project.name } : [];
  });

const TABLES = { file: libraryFiles, document: documents, page: pages };

type ItemKind = keyof typeof TABLES;

type Organized = { id: string; folderId?: string; favorite?: boolean; name?: string; title?: string; shareId?: string };

/** Changes a thing that another device may have deleted. */
export function organize(db: Writer, kind: ItemKind, id: string, fields: Omit<Organized, 'id'>): void {
  if (!db.get<Organized>(TABLES[kind], id)) throw new ConvexError('It isn’t in your library any more.');
  db.change<Organized>(TABLES[kind], id, fields);
}

/** What is in it stays. */
export function removeLibraryFolder(db: Writer, folderId: string): void {
  for (const table of Object.values(TABLES)) {
    for (const { id } of db.find<Organized>(table, { folderId })) db.change<Organized>(table, id, { folderId: undefined });
  }
  db.remove(libraryFolders, folderId);
}

/** A file that goes out with a message came from its thread. Of several with the same bytes that is the one made for it. */
export function noteThread(db: Writer, threadId: string, attachments: readonly { storageId?: string; name?: string }[] = []): void {
  for (const { storageId, name } of attachments) {
    if (!storageId) continue;
    const fit = (file: LibraryFile) => (file.name === name ? 2 : 0) + (file.folderId ? 0 : 1);
    const [file] = db.find(libraryFiles, { storageId }).sort((a, b) => fit(b) - fit(a));
    if (file && !file.threadId) db.change(libraryFiles, file.id, { threadId });
  }
}

type Stores = Pick<MutationContext, 'db' | 'files'>;

/** Deletes bytes that no file of the library has any more. */
export function dropBytes({ db, files }: Stores, storageId: string | undefined): void {
  const isUsed = db.find(libraryFiles).some((file) => file.storageId === storageId || file.thumbId === storageId);
  if (storageId && !isUsed) files.remove(storageId);
}

export function removeFile(stores: Stores, { id, storageId, thumbId }: LibraryFile): void {
  stores.db.remove(libraryFiles, id);
  dropBytes(stores, storageId);
  dropBytes(stores, thumbId);
}
