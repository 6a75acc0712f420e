import { useMemo } from 'react';

import { useIsThreadOpen, useOpenThreads } from './thread-keys';
import { openedTitle } from './unlock';

interface ListedThread {
  id: string;
  title: string;
  locked: boolean;
  lockedTitle?: string;
}

/** A thread as its row and menu show it: an open locked one has its own title. */
export function useLockedView<T extends ListedThread | undefined>(thread: T): { thread: T; isOpen: boolean } {
  const isOpen = useIsThreadOpen(thread?.locked ? thread.id : null);
  const { id, lockedTitle } = thread ?? {};
  const title = useMemo(
    () => (isOpen && id !== undefined ? openedTitle(id, lockedTitle) : undefined),
    [id, lockedTitle, isOpen],
  );
  return { thread: useMemo(() => (title ? { ...thread, title } : thread) as T, [thread, title]), isOpen };
}

/** The same for a whole list, so that it can be searched by what its rows show. */
export function useLockedViews<T extends ListedThread>(threads: readonly T[], isWanted: boolean): readonly T[] {
  const open = useOpenThreads();
  return useMemo(() => {
    const view = (thread: T) => {
      const title = thread.locked && open.has(thread.id) ? openedTitle(thread.id, thread.lockedTitle) : undefined;
      return title ? { ...thread, title } : thread;
    };
    return isWanted && open.size > 0 ? threads.map(view) : threads;
  }, [threads, open, isWanted]);
}
