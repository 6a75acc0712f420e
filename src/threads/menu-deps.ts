import { useMemo, useRef, useLayoutEffect } from 'react';

import { describeConvexError } from '@/foundation/backend/errors';
import { run } from '@/foundation/backend/run';
import { MAX_FOLDER_NAME_LENGTH, MAX_FOLDERS, nextFolderName, tidyFolderName, type Folder } from '@/home/folders';
import type { ThreadSummary } from '@/home/thread-summaries';
import { showAlert } from '@/platform/alert';

import { useNamePrompt } from './name-prompt';
import { useThreadActions, type ThreadActions } from './thread-actions';

/** What the items of a thread's menu call. */
export interface MenuDeps {
  actions: ThreadActions;
  requestRename: (thread: ThreadSummary) => void;
  /** Asks for the name of a new project, and moves the thread into it. */
  requestNewFolder: (thread: ThreadSummary) => void;
  /** The person deletes a thread: its screen lets go of it. */
  removed: (threadId: string) => void;
}

/** The requests keep their identity. The screen draws `element`, the dialog that they ask with. */
export function useMenuDeps(folders: readonly Folder[], removed: (threadId: string) => void) {
  const actions = useThreadActions();
  const { ask, element } = useNamePrompt();
  const latest = useRef({ folders, removed });
  useLayoutEffect(() => {
    latest.current = { folders, removed };
  });

  const deps = useMemo(
    (): MenuDeps => ({
      actions,
      removed: (threadId) => latest.current.removed(threadId),
      requestRename: ({ id, title }) =>
        ask({
          title: 'Rename thread',
          placeholder: 'Thread name',
          initialValue: title,
          confirmLabel: 'Save',
          mustChange: true,
          onSubmit: (name) => run("Couldn't rename thread", actions.rename(id, name)),
        }),
      requestNewFolder({ id }) {
        const known = latest.current.folders;
        if (known.length >= MAX_FOLDERS) {
          showAlert('Couldn’t create project', `You can have up to ${MAX_FOLDERS} projects.`);
          return;
        }
        ask({
          title: 'New project',
          placeholder: 'Project name',
          initialValue: nextFolderName(known),
          confirmLabel: 'Create',
          mustChange: false,
          maxLength: MAX_FOLDER_NAME_LENGTH,
          onSubmit: (name) =>
            actions.createFolder(tidyFolderName(name)).then(
              (folderId) => run("Couldn't move thread", actions.moveToFolder(id, folderId)),
              (error: unknown) => showAlert('Couldn’t create project', describeConvexError(error)),
            ),
        });
      },
    }),
    [actions, ask],
  );
  return { deps, element };
}
