import IconFilesFilled from '@tabler/icons-react-native/IconFilesFilled';
import IconFolderFilled from '@tabler/icons-react-native/IconFolderFilled';
import IconFolderMinus from '@tabler/icons-react-native/IconFolderMinus';
import IconFolderPlus from '@tabler/icons-react-native/IconFolderPlus';
import IconFolderSymlink from '@tabler/icons-react-native/IconFolderSymlink';
import IconLockFilled from '@tabler/icons-react-native/IconLockFilled';
import IconLockOpen from '@tabler/icons-react-native/IconLockOpen';
import IconPencil from '@tabler/icons-react-native/IconPencil';
import IconPinFilled from '@tabler/icons-react-native/IconPinFilled';
import IconPinnedOff from '@tabler/icons-react-native/IconPinnedOff';
import IconShare2 from '@tabler/icons-react-native/IconShare2';
import IconSparkles from '@tabler/icons-react-native/IconSparkles';
import IconTrashFilled from '@tabler/icons-react-native/IconTrashFilled';

import { openScreen } from '@/app-state/screens';
import { threadHost } from '@/app-state/thread-host';
import { agreesTo } from '@/controls/agrees-to';
import type { MenuItem } from '@/controls/menu/menu-row';
import { run } from '@/foundation/backend/run';
import { requestLock } from '@/locked/lock-request';
import { relock } from '@/locked/unlock';
import { share } from '@/platform/share';
import type { Folder } from '@/thread-data/folders';
import type { ThreadSummary } from '@/thread-data/thread-summaries';

import { isPinned } from './list/list-items';
import type { MenuDeps } from './menu-deps';

/** What can be done with a thread, wherever its menu opens. `isOpen`: it is locked, and its key is held here. */
export function buildThreadMenu(
  thread: ThreadSummary,
  folders: readonly Folder[],
  deps: MenuDeps,
  isOpen = false,
): MenuItem[] {
  const { actions } = deps;
  const { id, locked } = thread;
  const pinned = isPinned(thread);

  const items: (MenuItem | false)[] = [
    (!locked || isOpen) && {
      key: 'rename',
      label: 'Rename',
      sf: 'pencil',
      icon: IconPencil,
      onPress: () => deps.requestRename(thread),
    },
    !locked && {
      key: 'regenerate-title',
      label: 'Regenerate title',
      sf: 'sparkles',
      icon: IconSparkles,
      disabled: thread.titleStatus === 'generating',
      onPress: () => run("Couldn't write a new title", actions.regenerateTitle(id)),
    },
    {
      key: 'pin',
      label: pinned ? 'Unpin' : 'Pin',
      sf: pinned ? 'pin.slash' : 'pin',
      icon: pinned ? IconPinnedOff : IconPinFilled,
      onPress: () => run(pinned ? "Couldn't unpin thread" : "Couldn't pin thread", actions.setPinned(id, !pinned)),
    },
    {
      key: 'move',
      label: 'Move to project',
      sf: 'folder',
      icon: IconFolderSymlink,
      children: folderItems(thread, folders, deps),
    },
    !locked && {
      key: 'files',
      label: 'Files',
      sf: 'doc',
      icon: IconFilesFilled,
      onPress: () => openScreen('files', { thread: id }),
    },
    !locked && {
      key: 'share',
      label: 'Share',
      sf: 'square.and.arrow.up',
      icon: IconShare2,
      onPress: () => shareThread(thread, deps),
    },
    ...lockItems(thread, deps, isOpen),
    {
      key: 'delete',
      label: 'Delete',
      sf: 'trash',
      icon: IconTrashFilled,
      destructive: true,
      divided: true,
      onPress: () => void askToDelete(thread, deps),
    },
  ];
  return items.filter((item) => item !== false);
}

function lockItems(thread: ThreadSummary, { requestRemoveLock }: MenuDeps, isOpen: boolean): MenuItem[] {
  const { id } = thread;
  const closed = { sf: 'lock', icon: IconLockFilled, divided: true } as const;
  const opened = { sf: 'lock.open', icon: IconLockOpen } as const;
  if (!thread.locked) return [{ ...closed, key: 'lock', label: 'Lock', onPress: () => requestLock(thread) }];
  if (!isOpen) {
    // The gate of the opened thread asks for the password.
    return [{ ...opened, divided: true, key: 'unlock', label: 'Unlock', onPress: () => threadHost()?.openThread(id) }];
  }
  return [
    { ...closed, key: 'relock', label: 'Lock now', onPress: () => relock(id) },
    { ...opened, key: 'remove-lock', label: 'Remove lock', onPress: () => requestRemoveLock(thread) },
  ];
}

function folderItems(thread: ThreadSummary, folders: readonly Folder[], { actions, requestNewFolder }: MenuDeps): MenuItem[] {
  const { id } = thread;
  const takeOut = () => run("Couldn't take the thread out of its project", actions.moveToFolder(id, null));
  const current = folders.find((folder) => folder.id === thread.folderId);
  return [
    ...folders.map(
      (folder): MenuItem => ({
        key: `folder:${folder.id}`,
        label: folder.name,
        sf: 'folder',
        icon: IconFolderFilled,
        checked: folder === current,
        onPress: folder === current ? takeOut : () => run("Couldn't move thread", actions.moveToFolder(id, folder.id)),
      }),
    ),
    ...(current
      ? [
          {
            key: 'remove-from-folder',
            label: 'Remove from project',
            sf: 'folder.badge.minus',
            icon: IconFolderMinus,
            onPress: takeOut,
          } as const,
        ]
      : []),
    {
      key: 'new-folder',
      label: 'New project',
      sf: 'folder.badge.plus',
      icon: IconFolderPlus,
      divided: folders.length > 0,
      onPress: () => requestNewFolder(thread),
    },
  ];
}

function shareThread({ id, title }: ThreadSummary, { actions }: MenuDeps) {
  const failed = "Couldn't share thread";
  run(failed, actions.share(id, (message) => run(failed, share({ message, title, dialogTitle: 'Share thread' }))));
}

async function askToDelete({ id, title }: ThreadSummary, { actions, removed }: MenuDeps) {
  const words = `“${title}” and all of its messages will be deleted. This can't be undone.`;
  if (await agreesTo('Delete', 'Delete thread?', words)) run("Couldn't delete thread", actions.remove(id, () => removed(id)));
}
