import { libraryApi } from '@/attachments/library-api';
import { useLiveQuery } from '@/foundation/backend/live-query';

import type { LibraryFolder } from './folder';

const NONE: readonly LibraryFolder[] = [];

export function useLibraryFolders(): { folders: readonly LibraryFolder[]; loading: boolean } {
  const answer = useLiveQuery(libraryApi.folders, {});
  return { folders: Array.isArray(answer) ? (answer as LibraryFolder[]) : NONE, loading: answer === undefined };
}
