import IconEdit from '@tabler/icons-react-native/IconEdit';
import { StyleSheet, View } from 'react-native';

import { useComputerSwitch, useThreadComputer } from '@/code/computers/thread-computer';
import { useLockedView } from '@/locked/use-locked-view';
import { usePageTitle } from '@/platform/page-title';
import { useThreadSummaries } from '@/thread-data/thread-summaries';
import { useFolderList } from '@/thread-data/use-folder-list';
import { useMenuDeps } from '@/threads/menu-deps';
import { buildThreadMenu } from '@/threads/thread-menu';

import { computerMenuItems } from './computer-menu-items';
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
  const listed = useThreadSummaries()?.find(({ id }) => id === threadId);
  const { thread, isOpen } = useLockedView(listed);
  const { folders = [] } = useFolderList();
  const { deps, element } = useMenuDeps(folders, onRemoved);
  const computer = useThreadComputer(threadId);
  const { stop } = useComputerSwitch();
  // The browser notes it in its history, where the title of a locked thread has no place.
  usePageTitle(listed?.title);
  if (!thread) return null;
  const items = buildThreadMenu(thread, folders, deps, isOpen);
  return (
    <>
      {/* The page shows none. Screen readers find here which thread is open. */}
      <View accessible role="heading" aria-label={thread.title} style={styles.heading} />
      <CornerMenu
        label="Thread options"
        title={thread.title}
        items={
          computer
            ? [
                ...computerMenuItems(computer, () => stop(threadId)),
                ...items.map((item, index) => (index === 0 ? { ...item, divided: true } : item)),
              ]
            : items
        }
        size={size}
        action={{ label: 'New thread', sf: 'square.and.pencil', fallback: IconEdit, onPress: onNewThread }}
      />
      {element}
    </>
  );
}

const styles = StyleSheet.create({ heading: { ...StyleSheet.absoluteFill, pointerEvents: 'none' } });
