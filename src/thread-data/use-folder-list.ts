import { useAuth } from '@clerk/expo';
import { useEffect, useState } from 'react';

import { useLiveQuery, useWished } from '@/foundation/backend/live-query';
import { useKept } from '@/foundation/kept-values';

import { keepFoldedFolders } from './folded-folders';
import { foldersApi, type Folder } from './folders';
import { checkFolders, KEPT_FOLDERS } from './kept-threads';

type Folders = readonly Folder[] | undefined;

const isSame = (one: Folders, other: Folders) =>
  one?.length === other?.length &&
  (one ?? []).every(({ id, name }, index) => id === other?.[index]?.id && name === other[index].name);

/**
 * The signed-in person's folders; until the backend has answered, the last ones that this phone knows. The list stays
 * the same object until a folder comes, goes, moves or gets another name.
 */
export function useFolderList(): { folders: Folders; error: Error | undefined } {
  const { userId } = useAuth();
  const answer = useLiveQuery(foldersApi.list, {});
  const live: Folders = Array.isArray(answer) ? answer : undefined;
  const known = useWished(foldersApi.list, useKept<readonly Folder[]>(KEPT_FOLDERS, userId ?? '', live, checkFolders));

  const [steady, setSteady] = useState(known);
  const isSteady = isSame(steady, known);
  if (!isSteady) setSteady(known);
  const folders = isSteady ? steady : known;

  useEffect(() => {
    if (folders) keepFoldedFolders(new Set(folders.map(({ id }) => id)));
  }, [folders]);

  return { folders, error: answer instanceof Error ? answer : undefined };
}
