import type { OptimisticLocalStore } from 'convex/browser';
import { useConvex, type ConvexReactClient } from 'convex/react';
import { useMemo } from 'react';

import { removeWithWords } from '@/app-state/begun-words';
import { onePress } from '@/app-state/one-press';
import { api } from '@/foundation/backend/api';
import { onLine } from '@/foundation/backend/line';
import { createWish } from '@/foundation/backend/wishes';
import { webOrigin } from '@/foundation/build-settings';
import { setFolderFolded } from '@/thread-data/folded-folders';
import { foldersApi, type Folder } from '@/thread-data/folders';
import { dropLockedReplies } from '@/thread-data/locked-replies';
import { hasLock, keepsWords, lockOf } from '@/thread-data/locks';
import { plainMutation } from '@/thread-data/plain-calls';
import { projectsApi } from '@/thread-data/projects';
import type { ThreadSummary } from '@/thread-data/thread-summaries';

export const threadShareUrl = (shareId: string) => `${webOrigin}/share/${shareId}`;

export type ThreadActions = ReturnType<typeof createThreadActions>;

/** A wish for one thread, as the list shows it. */
const ofThread = <Args extends { threadId: string }>(wish: {
  name: string;
  failed: string;
  send: (client: ConvexReactClient, args: Args) => Promise<unknown>;
  read: (thread: ThreadSummary) => unknown;
  fields: (args: Args, madeAt: number) => Partial<ThreadSummary>;
  isKept?: (client: ConvexReactClient, args: Args) => boolean;
  keeps?: (client: ConvexReactClient, args: Args) => Promise<boolean>;
}) =>
  createWish<Args, readonly ThreadSummary[]>({
    ...wish,
    query: api.threads.listForCurrentUser,
    about: ({ threadId }) => threadId,
    read(threads, { threadId }) {
      const thread = threads.find(({ id }) => id === threadId);
      return thread && wish.read(thread);
    },
    show: (threads, args, madeAt) =>
      threads.map((thread) => (thread.id === args.threadId ? { ...thread, ...wish.fields(args, madeAt) } : thread)),
  });

const setTitle = ofThread<{ threadId: string; title: string }>({
  name: 'title',
  failed: "Couldn't rename thread",
  send: (client, args) => plainMutation(client, args.threadId, api.threads.updateThread, args, { atOnce: true }),
  // The title that the backend still writes comes from no other device, and gives way to the person's.
  read: ({ title, titleStatus }) => (titleStatus === 'generating' ? undefined : title),
  isKept: (client, { threadId }) => keepsWords(client, threadId),
  // Whose lock has taken the name away: `send` refuses it, and the person hears of that.
  keeps: async (client, { threadId }) => hasLock(lockOf(client, threadId)),
  fields: ({ title }, updatedAt) => ({ title: title.trim(), titleStatus: 'ready', updatedAt }),
});

const setPinned = ofThread<{ threadId: string; pinned: boolean }>({
  name: 'pin',
  failed: "Couldn't pin thread",
  send: (client, args) => client.mutation(api.threads.setPinned, args),
  read: ({ pinnedAt }) => typeof pinnedAt === 'number',
  fields: ({ pinned }, madeAt) => ({ pinnedAt: pinned ? madeAt : null }),
});

const setFolder = ofThread<{ threadId: string; folderId: string | null }>({
  name: 'project of a thread',
  failed: "Couldn't move thread",
  send: (client, args) => client.mutation(foldersApi.setThreadFolder, args),
  read: ({ folderId }) => folderId ?? null,
  fields: ({ folderId }) => ({ folderId }),
});

const setFolderName = createWish<{ folderId: string; name: string }, readonly Folder[]>({
  name: 'project name',
  failed: "Couldn't rename project",
  send: (client, args) => client.mutation(foldersApi.rename, args),
  about: ({ folderId }) => folderId,
  query: foldersApi.list,
  read: (folders, { folderId }) => folders.find(({ id }) => id === folderId)?.name,
  show: (folders, { folderId, name }) => folders.map((each) => (each.id === folderId ? { ...each, name } : each)),
  // Its page may be open.
  elsewhere: [
    {
      query: projectsApi.get,
      show: (project, { folderId, name }, { projectId }) => (project && projectId === folderId ? { ...project, name } : project),
    },
  ],
});

/** What menus do with threads and projects. The lists show it at once, and take it back when the backend refuses. */
export function createThreadActions(client: ConvexReactClient) {
  return {
    rename: (threadId: string, title: string) => setTitle(client, { threadId, title }),

    regenerateTitle: (threadId: string) =>
      plainMutation(
        client,
        threadId,
        api.threads.regenerateTitle,
        { threadId },
        { atOnce: true, optimisticUpdate: changeThread(threadId, () => ({ titleStatus: 'generating' })) },
      ),

    setPinned: (threadId: string, pinned: boolean) => setPinned(client, { threadId, pinned }),

    /** Null takes the thread out of its project. */
    moveToFolder: (threadId: string, folderId: string | null) => setFolder(client, { threadId, folderId }),

    /** `gone` is called as soon as the lists let go of it. */
    async remove(threadId: string, gone?: () => void) {
      const act = () => {
        gone?.();
        return client.mutation(
          api.threads.deleteThread,
          { threadId },
          { optimisticUpdate: (store) => changeThreads(store, (threads) => threads.filter(({ id }) => id !== threadId)) },
        );
      };
      await onePress({ name: `delete ${threadId}` }, () => removeWithWords([threadId], () => onLine(client, act)));
      dropLockedReplies(threadId);
    },

    /** Lays the thread open to everyone, and gives its address to whoever still waits for it. */
    share: (threadId: string, show: (address: string) => void) =>
      onePress({ name: `share ${threadId}`, says: 'Making a link…' }, async (isHere) => {
        const { shareId } = await plainMutation(client, threadId, api.threads.shareThread, { threadId });
        if (isHere()) show(threadShareUrl(shareId));
      }),

    /** Gives the new folder's id. */
    createFolder: (name: string) =>
      onePress({ name: `new project ${name}`, says: 'Creating the project…' }, () =>
        client.mutation(foldersApi.create, { name }),
      ),

    renameFolder: (folderId: string, name: string) => setFolderName(client, { folderId, name }),

    /** `gone` is called as soon as the lists let go of it. */
    async deleteFolder(folderId: string, gone?: () => void) {
      const act = () => {
        gone?.();
        return client.mutation(
          foldersApi.remove,
          { folderId },
          {
            optimisticUpdate(store) {
              changeFolders(store, (folders) => folders.filter(({ id }) => id !== folderId));
              changeThreads(store, (threads) =>
                threads.map((thread) => (thread.folderId === folderId ? { ...thread, folderId: null } : thread)),
              );
            },
          },
        );
      };
      await onePress({ name: `delete ${folderId}` }, () => removeWithWords([folderId], () => onLine(client, act)));
      setFolderFolded(folderId, false);
    },
  };
}

export function useThreadActions(): ThreadActions {
  const client = useConvex();
  return useMemo(() => createThreadActions(client), [client]);
}

type Change<T> = (list: readonly T[]) => readonly T[];

function changeThreads(store: OptimisticLocalStore, change: Change<ThreadSummary>) {
  const threads = store.getQuery(api.threads.listForCurrentUser, {});
  if (Array.isArray(threads)) store.setQuery(api.threads.listForCurrentUser, {}, change(threads));
}

function changeFolders(store: OptimisticLocalStore, change: Change<Folder>) {
  const folders = store.getQuery(foldersApi.list, {});
  if (Array.isArray(folders)) store.setQuery(foldersApi.list, {}, change(folders));
}

const changeThread = (threadId: string, fields: () => Partial<ThreadSummary>) => (store: OptimisticLocalStore) =>
  changeThreads(store, (threads) =>
    threads.map((thread) => (thread.id === threadId ? { ...thread, ...fields() } : thread)),
  );
