/*
 * Finds the id of a project's library folder, and asks the backend to make the folder if there is
 * none. The mutation's answer isn't used: the id arrives with the project that the caller passes
 * in, so that project has to be a live one.
 */
import { useConvex } from 'convex/react';
import { useEffect, useState } from 'react';

import { describeConvexError } from '@/foundation/backend/errors';
import { projectsApi, type Project } from '@/thread-data/projects';

type ProjectFolder =
  | { state: 'ready'; folderId: string }
  | { state: 'failed'; message: string; retry: () => void }
  | { state: 'making' };

/** The folder of a project in the library. A project without one gets it now, and the live project tells its id. */
export function useProjectFolder({ id, libraryFolderId }: Pick<Project, 'id' | 'libraryFolderId'>): ProjectFolder {
  const client = useConvex();
  const [attempt, setAttempt] = useState(0);
  // Kept with its project's id, so that the failure of one project isn't shown for the next when
  // `id` changes.
  const [failure, setFailure] = useState<{ of: string; message: string } | null>(null);
  const isThere = Boolean(libraryFolderId);

  useEffect(() => {
    if (isThere) return;
    // A failure that comes after the project has changed, or the component has gone, is dropped.
    let isCurrent = true;
    client.mutation(projectsApi.ensureFolder, { projectId: id }).catch((error: unknown) => {
      if (isCurrent) setFailure({ of: id, message: describeConvexError(error) });
    });
    return () => {
      isCurrent = false;
    };
  }, [client, id, isThere, attempt]);

  if (libraryFolderId) return { state: 'ready', folderId: libraryFolderId };
  if (failure?.of !== id) return { state: 'making' };
  const retry = () => {
    // Clearing the failure returns the state to `making`, and the new count runs the effect again.
    setFailure(null);
    setAttempt((count) => count + 1);
  };
  return { state: 'failed', message: failure.message, retry };
}
