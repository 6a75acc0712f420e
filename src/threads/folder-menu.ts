import IconPencil from '@tabler/icons-react-native/IconPencil';
import IconTrashFilled from '@tabler/icons-react-native/IconTrashFilled';

import { agreesTo } from '@/controls/agrees-to';
import type { MenuItem } from '@/controls/menu/menu-row';
import { run } from '@/foundation/backend/run';
import type { Folder } from '@/thread-data/folders';

import type { MenuDeps } from './menu-deps';

type Deps = Pick<MenuDeps, 'actions' | 'requestRenameFolder'>;

/** What can be done with a project. `onDelete` is called once it is being deleted. */
export const buildFolderMenu = (folder: Pick<Folder, 'id' | 'name'>, deps: Deps, onDelete?: () => void): MenuItem[] => [
  {
    key: 'rename',
    label: 'Rename',
    sf: 'pencil',
    icon: IconPencil,
    onPress: () => deps.requestRenameFolder(folder),
  },
  {
    key: 'delete',
    label: 'Delete project',
    sf: 'trash',
    icon: IconTrashFilled,
    destructive: true,
    divided: true,
    async onPress() {
      const words = `Chats in “${folder.name}” will move back to your list, and its files will stay in your library.`;
      if (!(await agreesTo('Delete', 'Delete project?', words))) return;
      run("Couldn't delete project", deps.actions.deleteFolder(folder.id, onDelete));
    },
  },
];
