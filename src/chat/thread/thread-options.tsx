import IconEdit from '@tabler/icons-react-native/IconEdit';

import { useLockedView } from '@/locked/use-locked-view';
import { useThreadSummaries } from '@/thread-data/thread-summaries';
import { useFolderList } from '@/thread-data/use-folder-list';
import { useMenuDeps } from '@/threads/menu-deps';
import { buildThreadMenu } from '@/threads/thread-menu';

import { CornerMenu } from './corner-menu';

interface Props {
  size: number;
  threadId: string;
  /** Called when the person deletes the thread. */
  onRemoved: (threadId: string) => void;
  onNewThread: () => void;
}

/** The open thread's menu, and the way to a new one. */
export function ThreadOptions({ size, threadId, onRemoved, onNewThread }: Props) {
  const { thread, isOpen } = useLockedView(useThreadSummaries()?.find(({ id }) => id === threadId));
  const { folders = [] } = useFolderList();
  const { deps, element } = useMenuDeps(folders, onRemoved);
  if (!thread) return null;
  return (
    <>
      <CornerMenu
        label="Thread options"
        title={thread.title}
        items={buildThreadMenu(thread, folders, deps, isOpen)}
        size={size}
        action={{ label: 'New thread', sf: 'square.and.pencil', fallback: IconEdit, onPress: onNewThread }}
      />
      {element}
    </>
  );
}
