import { useConvex } from 'convex/react';
import { useMemo } from 'react';

import { onePress } from '@/app-state/one-press';
import { useWhenShut } from '@/app-state/closing-with-lock';
import { threadHost } from '@/app-state/thread-host';
import { agreesTo } from '@/controls/agrees-to';
import { useNamePrompt } from '@/controls/name-prompt';
import { run } from '@/foundation/backend/run';
import { tellFailure } from '@/foundation/tell-failure';
import { useSteadyCallback } from '@/platform/steady-callback';
import { removeLock, renameLockedThread } from '@/locked/unlock';
import { MAX_FOLDER_NAME_LENGTH, MAX_FOLDERS, nextFolderName, tidyFolderName, type Folder } from '@/thread-data/folders';
import type { ThreadSummary } from '@/thread-data/thread-summaries';

import { useThreadActions, type ThreadActions } from './thread-actions';

/** What the items of the menus of threads and projects call. */
export interface MenuDeps {
  actions: ThreadActions;
  requestRename: (thread: ThreadSummary) => void;
  /** Asks whether the thread may be stored in plain words again. */
  requestRemoveLock: (thread: ThreadSummary) => void;
  /** Asks for the name of a new project, and moves the thread into it. */
  requestNewFolder: (thread: ThreadSummary) => void;
  requestRenameFolder: (folder: Pick<Folder, 'id' | 'name'>) => void;
  /** With `compose` the composer is ready for a new chat in the project. */
  openProject: (projectId: string, options?: { compose?: boolean }) => void;
  /** The person deletes a thread: its screen lets go of it. */
  removed: (threadId: string) => void;
}

/** The requests keep their identity. The screen draws `element`, the dialog that they ask with. */
export function useMenuDeps(folders: readonly Folder[], onRemoved: (threadId: string) => void) {
  const client = useConvex();
  const actions = useThreadActions();
  const { ask, close, about, element } = useNamePrompt();
  useWhenShut((threadId) => threadId === about && close());
  const removed = useSteadyCallback(onRemoved);

  const requestNewFolder = useSteadyCallback(({ id }: ThreadSummary) => {
    if (folders.length >= MAX_FOLDERS) {
      tellFailure('Couldn’t create project', `You can have up to ${MAX_FOLDERS} projects.`);
      return;
    }
    ask({
      title: 'New project',
      placeholder: 'Project name',
      initialValue: nextFolderName(folders),
      confirmLabel: 'Create',
      mustChange: false,
      maxLength: MAX_FOLDER_NAME_LENGTH,
      onSubmit: (name) =>
        actions.createFolder(tidyFolderName(name)).then(
          (folderId) => run("Couldn't move thread", actions.moveToFolder(id, folderId)),
          (error: unknown) => tellFailure('Couldn’t create project', error),
        ),
    });
  });

  const deps = useMemo(
    (): MenuDeps => ({
      actions,
      removed,
      requestNewFolder,
      openProject: (projectId, options) => threadHost()?.openProject(projectId, options),
      requestRename: ({ id, title, locked }) =>
        ask({
          title: 'Rename thread',
          about: id,
          placeholder: 'Thread name',
          initialValue: title,
          confirmLabel: 'Save',
          mustChange: true,
          onSubmit: (name) =>
            run("Couldn't rename thread", locked ? renameLockedThread(client, id, name) : actions.rename(id, name)),
        }),
      async requestRemoveLock({ id }) {
        const words = 'Korvu will store this thread as plain text again. The password and the recovery key will stop working.';
        if (!(await agreesTo('Remove lock', 'Remove the lock?', words))) return;
        const press = { name: `remove lock ${id}`, says: 'Removing the lock…' };
        onePress(press, () => removeLock(client, id)).catch((error: unknown) =>
          tellFailure("Couldn't remove the lock", error),
        );
      },
      requestRenameFolder: ({ id, name }) =>
        ask({
          title: 'Rename project',
          placeholder: 'Project name',
          initialValue: name,
          confirmLabel: 'Save',
          mustChange: true,
          maxLength: MAX_FOLDER_NAME_LENGTH,
          onSubmit: (newName) => run("Couldn't rename project", actions.renameFolder(id, tidyFolderName(newName))),
        }),
    }),
    [client, actions, ask, removed, requestNewFolder],
  );
  return { deps, element };
}
