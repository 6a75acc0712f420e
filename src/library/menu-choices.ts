/*
 * Builds the menus for one library item, one for its place in a list and one for the viewer. Both
 * share the helpers for renaming, moving, ending the sharing and deleting. The item's state when
 * the menu is built decides which entries there are, and the presses act on that same item, so a
 * menu has to be built anew once the item has changed.
 */
import IconEyeOff from '@tabler/icons-react-native/IconEyeOff';
import IconFolder from '@tabler/icons-react-native/IconFolder';
import IconFolderMinus from '@tabler/icons-react-native/IconFolderMinus';
import IconFolderPlus from '@tabler/icons-react-native/IconFolderPlus';
import IconLink from '@tabler/icons-react-native/IconLink';
import IconMessage from '@tabler/icons-react-native/IconMessage';
import IconMessageCircle from '@tabler/icons-react-native/IconMessageCircle';
import IconPencil from '@tabler/icons-react-native/IconPencil';
import IconStar from '@tabler/icons-react-native/IconStar';
import IconStarOff from '@tabler/icons-react-native/IconStarOff';
import IconTrash from '@tabler/icons-react-native/IconTrash';

import type { MenuItem } from '@/controls/menu/menu-row';

import type { LibraryHost } from './host';
import type { LibraryItem } from './item';
import { canAttach, canShare, isShared } from './item-rules';

/**
 * Each helper names just the parts of the host that it uses; the menus pass the whole host.
 */
type Naming = Pick<LibraryHost, 'actions' | 'askName'>;
type Moving = Pick<LibraryHost, 'actions' | 'folders' | 'emptyProjects' | 'newFolder'>;

const renameChoice = (item: LibraryItem, { actions, askName }: Naming): MenuItem => ({
  key: 'rename',
  label: 'Rename',
  sf: 'pencil',
  icon: IconPencil,
  onPress: () =>
    askName({
      title: 'Rename',
      placeholder: 'Name',
      initialValue: item.name,
      confirmLabel: 'Save',
      mustChange: true,
      maxLength: 200,
      // Nothing is renamed by the press itself, only once the prompt hands over a name.
      onSubmit: (name) => actions.rename(item, name),
    }),
});

/**
 * Offers the folders other than the item's own, then the projects, then a new folder. With folders
 * f1 and f2, an item in f1 is offered f2 and also "Remove from folder"; an item in no folder is
 * offered both and no removal.
 */
function moveChoice(item: LibraryItem, { actions, folders, emptyProjects, newFolder }: Moving): MenuItem {
  const others = folders.filter(({ id }) => id !== item.folderId);
  // The item can only be moved once the folder's id is there, so that is awaited. On null the item
  // stays where it is.
  const moveToNew = async (making: Promise<string | null>) => {
    const folderId = await making;
    if (folderId !== null) actions.moveTo(item, folderId);
  };
  const place = (key: string, label: string, onPress: () => void): MenuItem => ({ key, label, sf: 'folder', icon: IconFolder, onPress });
  // A folder takes the item at once. A project is first asked for its folder, and only on the
  // press, so that building the menu asks for none.
  const children = [
    ...others.map(({ id, name }) => place(id, name, () => actions.moveTo(item, id))),
    ...emptyProjects.map(({ id, name }) => place(id, name, () => void moveToNew(actions.projectFolder(id)))),
  ];
  children.push({
    key: 'new',
    label: 'New folder',
    sf: 'folder.badge.plus',
    icon: IconFolderPlus,
    divided: true,
    onPress: () => void moveToNew(newFolder()),
  });
  // Null stands for no folder, so there would be nothing to take the item out of.
  if (item.folderId !== null) {
    const takeOut = () => actions.moveTo(item, null);
    children.push({ key: 'out', label: 'Remove from folder', sf: 'folder.badge.minus', icon: IconFolderMinus, onPress: takeOut });
  }
  return { key: 'move', label: 'Move to folder', sf: 'folder', icon: IconFolder, children };
}

const stopSharingChoice = (item: LibraryItem, { actions }: Pick<LibraryHost, 'actions'>): MenuItem => ({
  key: 'unshare',
  label: 'Stop sharing',
  sf: 'eye.slash',
  icon: IconEyeOff,
  onPress: () => void actions.stopSharing(item),
});

/**
 * The caller says what deleting does: a list calls `actions.remove` directly, while the viewer
 * brings its own `remove`.
 */
const deleteChoice = (onPress: () => void): MenuItem => ({
  key: 'delete',
  label: 'Delete',
  sf: 'trash',
  icon: IconTrash,
  destructive: true,
  divided: true,
  onPress,
});

/** What can be done with an item in a list. */
export function itemMenu(item: LibraryItem, host: LibraryHost): MenuItem[] {
  const { threadTitles, actions, askAbout, openChat } = host;
  const { threadId, favorite } = item;
  const items: MenuItem[] = [];
  if (canAttach(item)) {
    const ask = () => askAbout(item, { fromMenu: true });
    items.push({ key: 'ask', label: 'Ask about this', sf: 'text.bubble', icon: IconMessage, onPress: ask });
  }
  // An id alone isn't enough: the entry is there only if `threadTitles` has that chat.
  if (threadId !== null && threadTitles.has(threadId)) {
    const open = () => openChat(threadId, { fromMenu: true });
    items.push({ key: 'chat', label: 'Open chat', sf: 'bubble.left', icon: IconMessageCircle, onPress: open });
  }
  items.push({
    key: 'favorite',
    label: favorite ? 'Remove from favorites' : 'Add to favorites',
    sf: favorite ? 'star.slash' : 'star',
    icon: favorite ? IconStarOff : IconStar,
    divided: true,
    // Sets the opposite of the state that the label was chosen by, so the press does what the
    // label says.
    onPress: () => actions.setFavorite(item, !favorite),
  });
  if (canShare(item)) {
    items.push({ key: 'link', label: 'Copy link', sf: 'link', icon: IconLink, onPress: () => void actions.copyLink(item) });
  }
  if (isShared(item)) items.push(stopSharingChoice(item, host));
  // `divided` goes on a copy, as the shared choice comes without it. Here entries always stand
  // before it; in the viewer that is so only when there is an `edit`.
  items.push({ ...renameChoice(item, host), divided: true }, moveChoice(item, host));
  items.push(deleteChoice(() => void actions.remove(item)));
  return items;
}

/** What the viewer's header has no button for. `edit` is there for what can be edited. */
export function viewerMenu(item: LibraryItem, host: LibraryHost, edit: MenuItem | null, remove: () => void): MenuItem[] {
  const rename = renameChoice(item, host);
  return [
    ...(edit ? [edit, { ...rename, divided: true }] : [rename]),
    moveChoice(item, host),
    ...(isShared(item) ? [stopSharingChoice(item, host)] : []),
    deleteChoice(remove),
  ];
}
