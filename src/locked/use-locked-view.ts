import { useMemo } from 'react';

import { useIsThreadOpen } from './thread-keys';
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
  // Opening a title counts as a use of the key, so it is done only when the title has changed.
  const title = useMemo(
    () => (isOpen && id !== undefined ? openedTitle(id, lockedTitle) : undefined),
    [id, lockedTitle, isOpen],
  );
  return { thread: useMemo(() => (title ? { ...thread, title } : thread) as T, [thread, title]), isOpen };
}
