import { final, mutation, query, replacing } from '@/foundation/backend/reference';
import { beginningOf } from '@/foundation/beginning-of';

import type { KeptFolder } from './kept-threads';

/** A project: a folder that threads are kept in. */
export type Folder = KeptFolder;

export const MAX_FOLDERS = 50;
export const MAX_FOLDER_NAME_LENGTH = 80;

export const foldersApi = {
  list: query('folders:listForCurrentUser'),
  create: mutation<{ name: string }, string>('folders:createFolder'),
  rename: replacing(mutation<{ folderId: string; name: string }>('folders:renameFolder')),
  remove: final(mutation<{ folderId: string }>('folders:deleteFolder')),
  /** Null takes the thread out of its folder. */
  setThreadFolder: mutation<{ threadId: string; folderId: string | null }>('threads:setFolder'),
};

const FIRST_NAME = 'New project';

/** "New project", or with the first number from 2 on that is free. */
export function nextFolderName(folders: readonly Pick<Folder, 'name'>[]): string {
  const taken = new Set(folders.map(({ name }) => name));
  let name = FIRST_NAME;
  for (let number = 2; taken.has(name); number += 1) name = `${FIRST_NAME} ${number}`;
  return name;
}

/** A name as the backend takes it. */
export const tidyFolderName = (name: string) => beginningOf(name.trim(), MAX_FOLDER_NAME_LENGTH);
