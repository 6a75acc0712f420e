import { createContext, useContext } from 'react';

import type { Folder } from '@/thread-data/folders';
import type { ThreadSummary } from '@/thread-data/thread-summaries';

import type { MenuDeps } from './menu-deps';

/** What a screen that lists threads gives to its rows and their menus. */
export interface ThreadListActions extends MenuDeps {
  open: (thread: ThreadSummary) => void;
  /** A finger rests on the thread: it may be opened next. */
  prewarm: (threadId: string) => void;
}

const NO_FOLDERS: readonly Folder[] = [];

export const ThreadListContext = createContext<ThreadListActions | null>(null);
export const ThreadFoldersContext = createContext(NO_FOLDERS);

export function useThreadListContext(): ThreadListActions {
  const actions = useContext(ThreadListContext);
  if (!actions) throw new Error('Thread rows must be rendered inside ThreadListPage.');
  return actions;
}

export const useThreadFolders = () => useContext(ThreadFoldersContext);
